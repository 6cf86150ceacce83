"""Tickets and log files of the game, kept as files beside the server's state."""
import pathlib

from protocol import answers


@answers('SEND_TICKET_MSG', 'SendTicketMessage')
def take_ticket(call, body):
    folder = _folder(call)
    text = [f'{field.name}: {value}' for field, value in body.ListFields() if field.name not in ('body', 'logFile')]
    (folder / 'ticket.txt').write_text('\n'.join([*text, '', body.body]))
    if body.logFile:
        (folder / 'logs.zip').write_bytes(body.logFile)


@answers('SEND_LOG_FILE_MSG', 'SendLogFileMessage')
def take_log_file(call, body):
    (_folder(call) / (pathlib.PurePath(body.filename).name or 'logs.zip')).write_bytes(body.body)


def _folder(call) -> pathlib.Path:
    """A new one for each."""
    parent = call.server.folder / 'support'
    parent.mkdir(exist_ok=True)
    folder = parent / f'{len(list(parent.iterdir())) + 1:04}'
    folder.mkdir()
    return folder
