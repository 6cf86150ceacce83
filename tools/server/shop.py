"""What the game's shop sells for coins, and its packs of coins. Raise the version with each change: a game asks with
the version that it has."""
import wire

VERSION = 1
PUBLISHER = 'com.klonkadoo.'  # in front of each product id, as in the game's settings

_PRICES = {  # what a game knows by that name: (coins, how many that buys)
    'Ego1': (100, 1), 'Ego2': (200, 1), 'Ego3': (300, 1), 'Ego4': (400, 1), 'Ego5': (500, 1), 'EgoPackage': (100, 1),
    'Life': (100, 5), 'Discoball': (200, 3), 'Hammer': (200, 3), 'BoxingGlove': (400, 3), 'Anvil': (400, 3),
    'Rocket': (100, 3), 'Bomb': (150, 3), 'Shuffle': (100, 3), 'PaintBrush': (10, 10), 'Others': (250, 3),
    'SocialHelp': (1, 1), 'TeamCreate': (100, 1), 'TeamPrize': (100, 1),
}
_PACKS = {'dazzrow.1': 100, 'dazzrow.5': 550, 'dazzrow.10': 1200, 'dazzrow.20': 2500, 'dazzrow.50': 6500,
          'dazzrow.100': 14000}


def catalogue():
    return wire.RemoteSaleData(
        version=VERSION,
        purchases=[wire.RemotePurchase(Name=name, Amount=price, Count=count)
                   for name, (price, count) in _PRICES.items()],
        coins=[wire.RemoteCoins(Package=PUBLISHER + product, No=place, Amount=coins, LifeTime=0)
               for place, (product, coins) in enumerate(_PACKS.items(), 1)])
