// Creates the simulated users whom the demo user has invited.

import type { World } from '../../core/service';
import { day } from '../../core/spans';
import type { createHoldings } from '../../exchange/bots/holdings';
import { type ExchangeCore, requirePair } from '../../exchange/core';
import type { createFutures } from '../../exchange/futures/futuresOrders';
import { houseAccount } from '../../exchange/ledger';
import { money, roundDown } from '../../exchange/money';
import type { createSpot } from '../../exchange/spot/spotOrders';
import { invite } from './invitations';
import { createCode } from './shareCodes';

interface TradingServices {
  spot: ReturnType<typeof createSpot>;
  futures: ReturnType<typeof createFutures>;
  holdings: ReturnType<typeof createHoldings>;
}

/**
 * Users invited by the demo user. Add new ones at the end, as the trades below refer to their positions. `joined`: days since the
 * demo user began to trade, 30 days before the sandbox starts. `deposit`: in USDT. "V" is the demo user's default code.
 */
const invitedUsers: [nickname: string, code: string, joined: number, deposit?: string][] = [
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
const idOf = (index: number) => String(31_000_001 + index);

/**
 * Plays the users invited by an account, from the start of its trading. They finish all trades before the sandbox starts,
 * so that the account's rebates don't change during tests.
 */
export const playDemoInvited = (
  core: ExchangeCore,
  world: World,
  { spot, futures, holdings }: TradingServices,
  userId: string,
) => {
  const { events, ledger } = core;
  const start = events.now();
  const afterDays = (days: number, act: () => void) => events.at(start + days * day, act);

  // The rates are shares of the trading fees that the invited users get back. `botRate` is for futures bots.
  const addCode = (code: string, remark: string, sharedRate: string, botRate: string) => {
    const rates = { param_ratio: sharedRate, prep_param_ratio: sharedRate, prep_bot_param_ratio: botRate };
    createCode(world, userId, { remark, ...rates }, start, code);
  };
  addCode('FRIENDS', 'Friends and family', '0.1', '0.1');
  addCode('CHANNEL', 'My channel', '0.05', '0');

  for (const [i, [nickname, code, joined, deposit]] of invitedUsers.entries())
    afterDays(joined, () => {
      const invitedUser = { userId: idOf(i), nickname, time: events.now() };
      invite(world, code === 'V' ? `V${userId}` : code, invitedUser);
      if (deposit) ledger.move(houseAccount, `${invitedUser.userId}/spot`, 'USDT', money(deposit), 'deposit');
    });
  // Invited by the first of these users, not by the demo user.
  afterDays(20, () => {
    const indirectUser = { userId: idOf(invitedUsers.length), nickname: 'Noor', time: events.now() };
    invite(world, `V${idOf(0)}`, indirectUser);
  });

  /** `index` is the user's position in `invitedUsers`. Both times are in days. */
  const buyAndSell = (index: number, symbol: string, spending: string, [from, to]: [number, number]) => {
    const [base = '', quote = ''] = symbol.split('/');
    const pair = requirePair(core, base, quote);
    const details = { userId: idOf(index), pair, type: 'market' } as const;
    afterDays(from, () => spot.place({ ...details, side: 'buy', spending: money(spending) }));
    afterDays(to, () => {
      const amount = roundDown(ledger.balance(`${idOf(index)}/spot`, base), pair.amountDecimals);
      spot.place({ ...details, side: 'sell', amount });
    });
  };
  for (const from of [2, 9, 16, 23, 28]) buyAndSell(0, 'BTC/USDT', '2500', [from, from + 0.9]);
  for (const from of [7, 14, 27.9]) buyAndSell(3, 'SOL/USDT', '600', [from, from + 1.2]);
  buyAndSell(4, 'ETH/USDT', '120', [10, 19]);
  // Emeka also pays fees in BTC, the quote coin of "SOL/BTC".
  afterDays(20, () => ledger.move(houseAccount, `${idOf(4)}/spot`, 'BTC', money('0.05'), 'deposit'));
  for (const from of [21, 28.3]) buyAndSell(4, 'SOL/BTC', '0.04', [from, from + 0.5]);

  // The second user, Bao, trades futures.
  afterDays(3, () => ledger.move(`${idOf(1)}/spot`, `${idOf(1)}/trader`, 'USDT', money('2800'), 'transfer'));
  const placeTrade = (side: 'BUY' | 'SELL') => () =>
    futures.place({
      userId: idOf(1),
      pair: requirePair(core, 'BTC.PERP', 'USDT'),
      side,
      positionSide: 'BOTH',
      quantity: money('0.04'),
      type: 'MARKET_QTY',
      price: 0n,
    });
  for (const from of [4, 11, 17, 22, 28.1]) {
    afterDays(from, placeTrade('BUY'));
    afterDays(from + 0.6, placeTrade('SELL'));
  }

  /** Runs a bot of the third user, Carlos, between two times in days. */
  const runBot = (type: string, request: object, [from, to]: [number, number]) =>
    afterDays(from, () => {
      const bot = holdings.create(idOf(2), type, { quote: 'USDT', ...request });
      events.at(start + to * day, () => {
        if (bot.status === 'open') holdings.act(idOf(2), bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
      });
    });
  // "fsa" is futures arbitrage, "futures_lite" a one-click position.
  runBot('fsa', { base: 'BTC', leverage: '2', investment: '1500' }, [5, 7]);
  const position = { base: 'ETH.PERP', side: 'BUY', mode: 'Market', leverage: '3', quote_invest: '800' };
  runBot('futures_lite', position, [26.5, 27]);
  runBot('futures_lite', position, [28.2, 28.6]);
};
