"""The social network that the server plays, and the boards of friends."""
import json
import unittest
import urllib.error

from serving import Serving

import wire

FRIENDS = 'me?fields=id,name,friends.fields(picture.height(100).width(100),name).limit(1000)'


class NetworkTest(unittest.TestCase):
    def setUp(self):
        self.server = Serving(self)

    def sign_in(self, device):
        return json.loads(self.server.post('network/sign-in', {'device': device}))

    def see(self, person, path):
        return json.loads(self.server.get('network/' + path, Authorization=f'Bearer {person["token"]}'))

    def connect(self, user, person, device=''):
        return self.server.ask('FB_CONNECT_MSG', wire.FacebookConnectMessage(fbToken=person['token'],
                                                                             autoLoginId=device),
                               wire.FacebookConnectResponseMessage, user=user)

    def test_friends_have_faces_and_stand_on_the_boards(self):
        anna, ben = self.sign_in('phone'), self.sign_in('tablet')
        for name, person in (('phone', anna), ('tablet', ben)):
            self.assertEqual((person['id'], 1), (lambda reply: (reply.user.fbId, reply.newFBUser))(
                self.connect(self.server.log_in(name), person)))
            self.assertEqual(1, self.connect(self.server.log_in(name), person).newFBUser)  # the answer got lost
            linked = self.server.log_in(name)
            linked.fbId = person['id']
            self.assertEqual(0, self.connect(linked, person).newFBUser)
        friends = self.see(anna, FRIENDS)['friends']['data']
        self.assertEqual(self.see(ben, 'me?fields=name'), {key: friends[0][key] for key in ('id', 'name')})
        faces = {self.server.get(friend['picture']['data']['url'].removeprefix(self.server.address))
                 for friend in friends if 'picture' in friend}
        self.assertGreater(len(faces), 10)
        self.assertTrue(all(face.startswith(b'\x89PNG') for face in faces))

        ids = [friend['id'] for friend in friends]
        board = self.server.ask('GET_FACEBOOK_LEADERBOARD_MSG', wire.GetFacebookLeaderboardMessage(
            facebookIdList=[*ids, 'nobody', anna['id']]), wire.GetFacebookLeaderboardResponseMessage,
            user=self.server.log_in('phone'))
        self.assertEqual([*ids, anna['id']], [row.facebookId for row in board.leaderboard])
        invitable = self.see(anna, FRIENDS.replace('friends', 'invitable_friends'))['invitable_friends']['data']
        self.assertFalse({friend['id'] for friend in invitable} & set(ids))
        people = [friend['id'] for friend in invitable[:50]]
        self.server.post('network/requests', {'to': people}, Authorization=f'Bearer {anna["token"]}')
        self.assertEqual(people, self.server.tell('network')['network']['invited'])

    def test_who_has_not_heard_of_his_link_keeps_his_account(self):
        user = self.server.log_in('phone')
        for answer_arrives, same in ((False, True), (True, True), (True, False)):
            self.server.tell('network', next='new')
            person = self.sign_in('phone')
            reply = self.connect(user, person)
            self.assertEqual((same, 1), (reply.user.userId == user.userId, reply.newFBUser))
            if answer_arrives:
                self.server.ask('PING_MSG', user=reply.user)

    def test_who_signs_out_of_his_own_account_gets_nobody_elses(self):
        user, friend = self.server.log_in('phone'), self.server.log_in('tablet')
        self.connect(friend, self.sign_in('tablet'), 'tablet')
        for person, account in ((self.sign_in('tablet'), friend), (self.sign_in('phone'), user)):
            self.connect(user, person, 'phone')
            self.assertEqual(account.userId, self.server.log_in('phone').userId)

    def test_a_device_signs_in_as_before_unless_the_player_wants_otherwise(self):
        first = self.sign_in('phone')
        self.assertEqual(first['id'], self.sign_in('phone')['id'])
        self.server.tell('network', next='new')
        second = self.sign_in('phone')
        self.assertNotEqual(first['id'], second['id'])
        self.server.tell('network', next=first['id'])
        self.assertEqual(first['id'], self.sign_in('phone')['id'])
        self.server.tell('network', next='cancel')
        with self.assertRaisesRegex(urllib.error.HTTPError, '403'):
            self.sign_in('phone')
        self.server.post('network/sign-out', {}, Authorization=f'Bearer {second["token"]}')
        self.see(first, 'me')
        with self.assertRaises(urllib.error.HTTPError) as refused:
            self.see(second, 'me')
        self.assertEqual(190, json.load(refused.exception)['error']['code'])
        with self.assertRaises(AssertionError):
            self.connect(self.server.log_in('phone'), second)


if __name__ == '__main__':
    unittest.main()
