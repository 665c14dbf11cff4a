import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { profitFigure } from '@/bot/card/figureTexts';
import { totalFigure } from '@/bot/card/totalFigures';
import { totalProfitOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toRecordList } from '@/network/answer/fields';
import { hosts, sendQuery } from '@/network/request/requests';
import { profitCurve } from './profitCurve';
import { queryGridProBalanceSequence } from './records/recordRequests';
import { type SandboxBots, isNear, nameOf, startSandboxWithBots } from './sandboxBotsForTests';

let sandbox: SandboxBots;
beforeAll(async () => {
  sandbox = await startSandboxWithBots();
});
afterAll(() => sandbox.close());

/** Profit as displayed on the bot's card and at the end of its chart. Undefined for bots without a total profit. */
const displayedProfitsOf = async (bot: ExchangeOrder) => {
  const total = totalFigure(bot);
  if (!total) return undefined;
  const chart = await firstValueFrom(queryGridProBalanceSequence(bot.orderType, bot.id));
  const last = profitCurve(chart, bot).at(-1);
  const lastOfChart = profitFigure(
    '',
    Number(last?.profit),
    total.unit ?? '',
    (last?.balancePercent ?? 0) * 100,
  );
  return {
    name: nameOf(bot),
    card: `${total.value} ${total.percent}`,
    chart: `${lastOfChart.value} ${lastOfChart.percent}`,
  };
};

test("each bot's card and its profit chart show the same profit", async () => {
  const displayed = (await Promise.all(sandbox.bots.map(displayedProfitsOf))).filter(
    (one) => one !== undefined,
  );
  // The check below compares nothing if the list is empty.
  expect(displayed.length).toBeGreaterThan(35);
  expect(displayed.filter(({ card, chart }) => card !== chart)).toEqual([]);
});

/** Latest profit in the ledger of the sandbox. */
const profitInLedger = async ({ orderType, id }: ExchangeOrder) => {
  const url = `${hosts().tradingBotApiHost}/${orderType}/${id}/history_chart/`;
  const { total_profit, investment } = toRecordList(await firstValueFrom(sendQuery(url))).at(-1) ?? {};
  return { amount: Number(total_profit), percent: (Number(total_profit) / Number(investment)) * 100 };
};

test("each bot's card shows the profit of the ledger", async () => {
  const bots = sandbox.bots.filter(
    // Grids with locked funds are displayed in dollars, but counted in coins in the ledger.
    ({ exchangeGridV4FuturesOrder: grid }) => !grid?.locked_order,
  );
  const differences = await Promise.all(
    bots.map(async (bot) => {
      const [total, calculated] = [totalFigure(bot), totalProfitOf(bot)];
      if (!total || !calculated) return [];
      const ledger = await profitInLedger(bot);
      const displayedAmount = Number(total.value.replaceAll(',', ''));
      // Dollars are displayed with 2 decimals, other coins with 8.
      const isSameAmount = isNear(displayedAmount, ledger.amount, total.unit === 'USDT' ? 0.011 : 1.1e-8);
      const isSamePercent = isNear(calculated.percent, ledger.percent, 0.005);
      return isSameAmount && isSamePercent ? [] : [{ name: nameOf(bot), total, calculated, ledger }];
    }),
  );
  expect(differences.flat()).toEqual([]);
});
