/*
 * Runs a bot on the signals of an expert until it holds coins, changes the price, and closes it.
 * The balances of user and expert, read before the start and after the end, give the real profit
 * and the real share. The closing sheet, the displayed profit and the reported payout have to
 * agree with them.
 */
import { expect, test } from 'vitest';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { totalProfitOf } from '@/bot/profit/totals';
import { day } from '@/network/clock/spans';
import { formatMoney } from '../../../../sandbox/exchange/money';
import { closingSheetOf } from './closingSheet';
import { finalPayout } from './finalPayout';
import { amountsIn, btc, openExchange, ratesFor } from './payoutsForTests';

test.each([
  ['a gain', 1.3],
  ['a loss', 0.95],
])(
  'a bot that follows the signals of an expert pays out its profit less the promised share, after %s',
  (_, factor) => {
    const { exchange, priceOf, advanceMarket, toDisplayedBot } = openExchange();
    const { holdings, ledger } = exchange;
    const balanceOf = (user: string) => Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT')));
    const balancesBefore = { user: balanceOf('1'), expert: balanceOf('leader1') };
    // Strategy 1 belongs to an expert with a share of 10%.
    const holding = holdings.create('1', 'smart_copy', { ...btc, amount: '1000', kol_signal_id: '1' });
    // Purchases and sales alternate, so the bot holds coins after an odd number of trades.
    const holdsCoins = () => holding.history.trades.length % 2 === 1;
    // The factor 1 leaves the price as it is and only lets days pass, until a purchase is the
    // latest trade. The check below fails if 50 days bring none.
    for (let i = 0; i < 50 && !holdsCoins(); i += 1) advanceMarket(1, day);
    expect(holdsCoins()).toBe(true);
    // The price has to change while the bot holds coins, as otherwise there would be neither gain
    // nor loss to share.
    advanceMarket(factor, 5000);

    const runningBot = toDisplayedBot(holdings.toWire(holding));
    const { rows, options } = closingSheetOf(runningBot, ratesFor(priceOf));
    // The payout can be among the common rows or among those of a closing mode, so both are
    // searched.
    const allRows = [...rows, ...(options[0]?.rows ?? [])];
    const promised = allRows.find(({ about }) => about === 'returned')?.value ?? '';
    holdings.act('1', holding.id, 'cancel', { close_sell_model: BotOrderCloseModel.TO_QUOTE });
    const endedBot = toDisplayedBot(holdings.toWire(holding));

    const profit = balanceOf('1') - balancesBefore.user;
    // Makes sure that each case really ends with the gain or loss in its title.
    expect(Math.sign(profit)).toBe(Math.sign(factor - 1));
    // The balance was read before 1,000 USDT were invested, so the payout is the investment plus
    // the change: with a profit of 90, 1,090.
    expect(amountsIn(promised)).toEqual([{ coin: 'USDT', amount: expect.closeTo(1000 + profit, 1) }]);
    expect(totalProfitOf(endedBot)?.profit).toBeCloseTo(profit, 6);
    expect(finalPayout(endedBot, runningBot)?.amount).toBeCloseTo(1000 + profit, 6);
    // The user's profit is the 90% that the expert's share leaves. Losses aren't shared.
    const expertShare = profit > 0 ? (profit / 0.9) * 0.1 : 0;
    // For example, a user's profit of 90 is 90% of 100, so the expert gets 10.
    expect(balanceOf('leader1') - balancesBefore.expert).toBeCloseTo(expertShare, 6);
  },
);
