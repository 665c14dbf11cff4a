import type { World } from '../core/service';
import { day } from '../core/spans';
import type { createHoldings } from '../exchange/bots/holdings';
import { type Core, pairIn } from '../exchange/core';
import type { createFutures } from '../exchange/futures/futuresOrders';
import { house } from '../exchange/ledger';
import { cut, money } from '../exchange/money';
import type { createSpot } from '../exchange/spot/spotOrders';
import { invite } from './invitations';
import { createCode } from './shareCodes';

interface Market {
  spot: ReturnType<typeof createSpot>;
  futures: ReturnType<typeof createFutures>;
  holdings: ReturnType<typeof createHoldings>;
}

/** Who has come through the demo user: when, in days since their account began to trade, and with what to trade. */
const guests: [nickname: string, code: string, joined: number, deposit?: string][] = [
  ['Amelie', 'FRIENDS', 1, '4000'],
  ['Bao Nguyen', 'FRIENDS', 2.5, '3000'],
  ['Carlos', 'CHANNEL', 4, '5000'],
  ['Dilara', 'CHANNEL', 6, '900'],
  ['Emeka', 'V', 8, '150'],
  ['Freya', 'CHANNEL', 9.5],
  ['Giulia', 'CHANNEL', 12, '50'],
  ['Hiro', 'V', 15],
  ['Imke', 'CHANNEL', 18],
  ['Jonas', 'FRIENDS', 21, '300'],
  ['Katya', 'CHANNEL', 24],
  ['Lin', 'CHANNEL', 27.6, '200'],
  ['Maximiliane-Theodora', 'CHANNEL', 28.7],
];
const idOf = (place: number) => String(31_000_001 + place);

/**
 * Lets people come through the codes of a user, whose account begins to trade now. Some of them trade, and all of that is
 * over before the sandbox starts: what the user has changes with nothing but their own acts.
 */
export const playDemoInvited = (
  core: Core,
  world: World,
  { spot, futures, holdings }: Market,
  userId: string,
) => {
  const { events, ledger } = core;
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);

  const give = (code: string, remark: string, part: string, inBots: string) => {
    const parts = { param_ratio: part, prep_param_ratio: part, prep_bot_param_ratio: inBots };
    createCode(world, userId, { remark, ...parts }, start, code);
  };
  give('FRIENDS', 'Friends and family', '0.1', '0.1');
  give('CHANNEL', 'My channel', '0.05', '0');

  for (const [i, [nickname, code, joined, deposit]] of guests.entries())
    after(joined, () => {
      const guest = { userId: idOf(i), nickname, time: events.now() };
      invite(world, code === 'V' ? `V${userId}` : code, guest);
      if (deposit) ledger.move(house, `${guest.userId}/spot`, 'USDT', money(deposit), 'deposit');
    });
  after(20, () => {
    const friendOfGuest = { userId: idOf(guests.length), nickname: 'Noor', time: events.now() };
    invite(world, `V${idOf(0)}`, friendOfGuest);
  });

  const buyAndSell = (place: number, symbol: string, spending: string, [from, to]: [number, number]) => {
    const [base = '', quote = ''] = symbol.split('/');
    const pair = pairIn(core, base, quote);
    const about = { userId: idOf(place), pair, type: 'market' } as const;
    after(from, () => spot.place({ ...about, side: 'buy', spending: money(spending) }));
    after(to, () => {
      const amount = cut(ledger.balance(`${idOf(place)}/spot`, base), pair.amountDecimals);
      spot.place({ ...about, side: 'sell', amount });
    });
  };
  for (const from of [2, 9, 16, 23, 28]) buyAndSell(0, 'BTC/USDT', '2500', [from, from + 0.9]);
  for (const from of [7, 14, 27.9]) buyAndSell(3, 'SOL/USDT', '600', [from, from + 1.2]);
  buyAndSell(4, 'ETH/USDT', '120', [10, 19]);
  // Fees in another coin.
  after(20, () => ledger.move(house, `${idOf(4)}/spot`, 'BTC', money('0.05'), 'deposit'));
  for (const from of [21, 28.3]) buyAndSell(4, 'SOL/BTC', '0.04', [from, from + 0.5]);

  after(3, () => ledger.move(`${idOf(1)}/spot`, `${idOf(1)}/trader`, 'USDT', money('2800'), 'transfer'));
  const trade = (side: 'BUY' | 'SELL') => () =>
    futures.place({
      userId: idOf(1),
      pair: pairIn(core, 'BTC.PERP', 'USDT'),
      side,
      positionSide: 'BOTH',
      quantity: money('0.04'),
      type: 'MARKET_QTY',
      price: 0n,
    });
  for (const from of [4, 11, 17, 22, 28.1]) {
    after(from, trade('BUY'));
    after(from + 0.6, trade('SELL'));
  }

  const run = (type: string, request: object, [from, to]: [number, number]) =>
    after(from, () => {
      const bot = holdings.create(idOf(2), type, { quote: 'USDT', ...request });
      events.at(start + to * day, () => {
        if (bot.status === 'open') holdings.act(idOf(2), bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
      });
    });
  run('fsa', { base: 'BTC', leverage: '2', investment: '1500' }, [5, 7]);
  const position = { base: 'ETH.PERP', side: 'BUY', mode: 'Market', leverage: '3', quote_invest: '800' };
  run('futures_lite', position, [26.5, 27]);
  run('futures_lite', position, [28.2, 28.6]);
};
