import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { moneyToNumber } from '../../sandbox/exchange/money';
import { textsOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { amountsIn } from './shownAmounts';

/** What the user got from a bot since its start, minus what the user has paid into it, by coin. */
const resultOf = (phone: Phone, { id, ledgerAccount }: Holding) => {
  const result = new Map<string, number>();
  for (const { from, to, coin, amount, of } of phone.sandbox.exchange().ledger.journal) {
    const sign = Number(from.startsWith(ledgerAccount)) - Number(to.startsWith(ledgerAccount));
    const isOwn = (sign > 0 ? to : from).startsWith(`${demoUserId}/`);
    if (sign && isOwn && of === id) result.set(coin, (result.get(coin) ?? 0) + sign * moneyToNumber(amount));
  }
  return [...result];
};

/**
 * Opens the page of each bot that has ended since the entry at `start` of the journal. Returns the total profits that differ from
 * the ledger. Results in several coins aren't compared, as the page converts them.
 */
export const findWrongProfits = async (phone: Phone, start: number): Promise<string[]> => {
  const { ledger, holdings } = phone.sandbox.exchange();
  const moved = new Set(ledger.journal.slice(start).map(({ of }) => of));
  const ended = holdings
    .of(demoUserId)
    .filter((bot) => moved.has(bot.id) && !isRunning(bot) && bot.kind.isBot !== false);
  const wrong: string[] = [];
  for (const bot of ended) {
    const [[coin, result] = ['', 0], ...others] = resultOf(phone, bot);
    if (others.length) continue;
    await goToStart(phone, ['']);
    await runStep(phone, `open:gridProDetail orderId=${bot.id} orderType=${bot.kind.type}`);
    const texts = textsOf((await phone.readScreen()).page);
    const text = texts[texts.indexOf('Total profit') + 1] ?? '';
    const [shown] = amountsIn(text);
    if (shown?.coin === coin && Math.abs(shown.amount - Math.abs(result)) >= shown.unit)
      wrong.push(`the page of the ${bot.kind.type} shows ${text}, the ledger ${result} ${coin}`);
  }
  return wrong;
};
