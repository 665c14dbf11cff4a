/*
 * Plans about a month of activity for users who came through one account's invitations: they join,
 * receive deposits, and trade spot, futures and bots. Only the two share codes are created at
 * once; everything else is scheduled as an event, counted in days from the current time of the
 * exchange. The steps depend on each other through the ledger, so joins, deposits and transfers
 * have to lie before the trades that spend them. The invitations recorded here are what rebates on
 * the guests' fees are based on.
 */
import type { World } from '../core/service';
import { day } from '../core/spans';
import type { createHoldings } from '../exchange/bots/holdings';
import { type ExchangeCore, requirePair } from '../exchange/core';
import type { createFutures } from '../exchange/futures/futuresOrders';
import { houseAccount } from '../exchange/ledger';
import { money, roundDown } from '../exchange/money';
import type { createSpot } from '../exchange/spot/spotOrders';
import { invite } from './invitations';
import { createCode } from './shareCodes';

interface Market {
  spot: ReturnType<typeof createSpot>;
  futures: ReturnType<typeof createFutures>;
  holdings: ReturnType<typeof createHoldings>;
}

/** Users invited by the demo user. `joined` is in days after its account began to trade, `deposit` in USDT. */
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
/**
 * The id follows from the place in `guests`: place 0 has 31000001, place 4 has 31000005. The
 * trades below pick guests by place, so reordering the list gives them to others.
 */
const idOf = (place: number) => String(31_000_001 + place);

/**
 * Plays the users invited by an account, from the start of its trading. They finish all trades before the sandbox starts,
 * so that the account's rebates don't change during tests.
 */
export const playDemoInvited = (
  core: ExchangeCore,
  world: World,
  { spot, futures, holdings }: Market,
  userId: string,
) => {
  const { events, ledger } = core;
  const start = events.now();
  const after = (days: number, act: () => void) => events.at(start + days * day, act);

  // `part` fills two ratios at once, and bots have their own. So CHANNEL can pass 0.05 for the
  // first two and 0 for bots.
  const addCode = (code: string, remark: string, part: string, inBots: string) => {
    const parts = { param_ratio: part, prep_param_ratio: part, prep_bot_param_ratio: inBots };
    createCode(world, userId, { remark, ...parts }, start, code);
  };
  addCode('FRIENDS', 'Friends and family', '0.1', '0.1');
  addCode('CHANNEL', 'My channel', '0.05', '0');

  for (const [i, [nickname, code, joined, deposit]] of guests.entries())
    after(joined, () => {
      const guest = { userId: idOf(i), nickname, time: events.now() };
      // 'V' in the list stands for V followed by the inviter's user id, a code that isn't created
      // here.
      invite(world, code === 'V' ? `V${userId}` : code, guest);
      if (deposit) ledger.move(houseAccount, `${guest.userId}/spot`, 'USDT', money(deposit), 'deposit');
    });
  after(20, () => {
    const friendOfGuest = { userId: idOf(guests.length), nickname: 'Noor', time: events.now() };
    // Guest 0 is the inviter here, not the account itself. The new id is the next one after the
    // list, 31000014.
    invite(world, `V${idOf(0)}`, friendOfGuest);
  });

  const buyAndSell = (place: number, symbol: string, spending: string, [from, to]: [number, number]) => {
    const [base = '', quote = ''] = symbol.split('/');
    const pair = requirePair(core, base, quote);
    const details = { userId: idOf(place), pair, type: 'market' } as const;
    after(from, () => spot.place({ ...details, side: 'buy', spending: money(spending) }));
    after(to, () => {
      // The balance is read only when the sale is due, because a market buy fixes the spending and
      // not the amount received. Rounding down keeps the order within the balance; a tiny
      // remainder may stay in the purse.
      const amount = roundDown(ledger.balance(`${idOf(place)}/spot`, base), pair.amountDecimals);
      spot.place({ ...details, side: 'sell', amount });
    });
  };
  for (const from of [2, 9, 16, 23, 28]) buyAndSell(0, 'BTC/USDT', '2500', [from, from + 0.9]);
  // The last sale falls on day 27.9 + 1.2 = 29.1, later than any other step, so trading has to
  // begin longer ago than that.
  for (const from of [7, 14, 27.9]) buyAndSell(3, 'SOL/USDT', '600', [from, from + 1.2]);
  buyAndSell(4, 'ETH/USDT', '120', [10, 19]);
  // Pays fees in another coin.
  after(20, () => ledger.move(houseAccount, `${idOf(4)}/spot`, 'BTC', money('0.05'), 'deposit'));
  // The first round leaves 0.01 of the 0.05 BTC, so the second one depends on the proceeds of the
  // sale on day 21.5.
  for (const from of [21, 28.3]) buyAndSell(4, 'SOL/BTC', '0.04', [from, from + 0.5]);

  // Has to lie between the deposit on day 2.5 and the first futures order on day 4.
  after(3, () => ledger.move(`${idOf(1)}/spot`, `${idOf(1)}/trader`, 'USDT', money('2800'), 'transfer'));
  const trade = (side: 'BUY' | 'SELL') => () =>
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
    after(from, trade('BUY'));
    // The same quantity in the opposite direction closes the position after 0.6 days.
    after(from + 0.6, trade('SELL'));
  }

  const run = (type: string, request: object, [from, to]: [number, number]) =>
    after(from, () => {
      const bot = holdings.create(idOf(2), type, { quote: 'USDT', ...request });
      // Scheduled from inside, since the bot's id exists only now. `to` counts from `start` and
      // not from the creation: [5, 7] means a run of two days. A bot that is no longer open by
      // then is left alone.
      events.at(start + to * day, () => {
        if (bot.status === 'open') holdings.act(idOf(2), bot.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
      });
    });
  run('fsa', { base: 'BTC', leverage: '2', investment: '1500' }, [5, 7]);
  const position = { base: 'ETH.PERP', side: 'BUY', mode: 'Market', leverage: '3', quote_invest: '800' };
  run('futures_lite', position, [26.5, 27]);
  run('futures_lite', position, [28.2, 28.6]);
};
