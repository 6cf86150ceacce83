"""Logging in, the health check, and what the server tells about itself."""
import secrets

import wire
from clock import DAY
from protocol import Refused, answers
from world import LAST_LEVEL

# Bits of the ping's answer: features that the client switches on, and what it is asked to do once.
LIVES_CHECK, SUPPORT, SINGLE_CHAT, NOTIFICATIONS = 1 << 8, 1 << 9, 1 << 10, 1 << 11
SEND_LOGS = 1 << 0


@answers('LOGIN_MSG', 'LoginMessage')
def log_in(call, body):
    player = call.server.players.with_login_id(body.autoLoginId) if body.autoLoginId else None
    known = player is not None
    call.player = player = player or call.server.players.create(body.autoLoginId, call.device)
    if player.devices.pop(call.device, None) and player.writer == call.device:
        player.writer = ''  # it has lost its save
    restore = known and player.writer != call.device
    if restore:
        call.sync_id = 0  # a full sync tells the first one
    return wire.LoginResponseMessage(
        user=wire.UserMetaData(userId=player.id, token=player.token, restore=restore),
        serverTime=call.server.clock.milliseconds(), consentAccepted=player.consented)


@answers('AUTO_LOGIN_ID_MSG', 'AutoLoginIdMessage')
def remember_login_id(call, body):
    log_in_as(call, call.player, body.autoLoginId)
    return wire.AutoLoginIdResponseMessage(status=1)


def log_in_as(call, player, login_id: str) -> None:
    """The device logs in as this player from now on, and as no other."""
    before = call.server.players.with_login_id(login_id)
    if before and before.id != player.id:
        before = call.player if before.id == call.player.id else before
        before.login_ids.remove(login_id)
        call.server.players.save(before)
    if login_id and login_id not in player.login_ids:
        player.login_ids.append(login_id)


@answers('CONSENT_ADD_MSG', 'ConsentAddMessage')
def add_consent(call, body):
    if body.userId != call.player.id:
        raise Refused
    call.player.consented = True
    return wire.ConsentAddResponseMessage(userId=body.userId)


@answers('PING_MSG')
def ping(call):
    command = LIVES_CHECK | SUPPORT | NOTIFICATIONS
    if call.server.has_single_chat:
        command |= SINGLE_CHAT
    if call.server.wants_logs:
        command |= SEND_LOGS
        call.server.wants_logs = False
    return wire.PingResponseMessage(serverTime=call.server.clock.milliseconds(), syncId=call.player.sync_id,
                                    lastDeviceId=call.player.writer, command=command)


@answers('GET_INFO_MSG')
def info(call):
    return wire.GetInfoResponseMessage(clientInfo=wire.ClientInfo(clientVersion=0, maxLevel=LAST_LEVEL),
                                       serverVersion='1', dailyBonus=_daily_bonus(call))


@answers('DAILY_CLAIM_MSG', 'DailyClaimMessage')
def claim_daily_bonus(call, body):
    taken = call.now - max(0, body.duration)
    call.player.daily_bonus_taken = max(call.player.daily_bonus_taken, taken)
    return wire.DailyClaimResponseMessage(success=1, dailyBonus=_daily_bonus(call))


def _daily_bonus(call) -> int:
    """One each day, by the server's clock."""
    return int(call.now // DAY > call.player.daily_bonus_taken // DAY)


@answers('LINK_DEVICE_GENERATE_TICKET_MSG')
def make_link_ticket(call):
    """Six digits to type on the other device, good for a quarter of an hour."""
    ticket = f'{secrets.randbelow(900_000) + 100_000}'
    call.server.tickets[ticket] = (call.player.id, call.now + 15 * 60)
    return wire.LinkDeviceGenerateTicketResponseMessage(linkTicket=ticket)


@answers('LINK_DEVICE_LOGIN_MSG', 'LinkDeviceLoginMessage')
def log_in_by_ticket(call, body):
    id, until = call.server.tickets.get(body.linkTicket.strip(), (0, 0))
    player = call.server.players.get(id) if call.now < until else None
    if not player or player.deleted:
        return wire.LinkDeviceLoginResponseMessage(result='unknown ticket')
    return wire.LinkDeviceLoginResponseMessage(result=f'ok {player.id} {player.token}')
