import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { moneyToNumber } from '../../sandbox/exchange/money';
import { textsOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { amountsIn } from './shownAmounts';

/**
 * What the user has paid into a bot since its start, minus what came back, by coin. `isIncluded` selects the transfers by the
 * reason in the ledger.
 */
const paidInto = (phone: Phone, { id, ledgerAccount }: Holding, isIncluded: (why: string) => boolean) => {
  const paid = new Map<string, number>();
  for (const { from, to, coin, amount, of, why } of phone.sandbox.exchange().ledger.journal) {
    const sign = Number(to.startsWith(ledgerAccount)) - Number(from.startsWith(ledgerAccount));
    const isOwn = (sign > 0 ? from : to).startsWith(`${demoUserId}/`);
    if (sign && isOwn && of === id && isIncluded(why))
      paid.set(coin, (paid.get(coin) ?? 0) + sign * moneyToNumber(amount));
  }
  return [...paid];
};

/**
 * Opens the page of each bot whose money has moved since the entry at `start` of the journal. Returns the investments of running
 * bots and the total profits of ended ones that differ from the ledger. Results in several coins aren't compared, as the page
 * converts them.
 */
export const findWrongBotFigures = async (phone: Phone, start: number): Promise<string[]> => {
  const { ledger, holdings } = phone.sandbox.exchange();
  const moved = new Set(ledger.journal.slice(start).map(({ of }) => of));
  const wrong: string[] = [];
  for (const bot of holdings.of(demoUserId)) {
    if (!moved.has(bot.id) || bot.kind.isBot === false) continue;
    const isOpen = isRunning(bot);
    const [[coin, paid] = ['', 0], ...others] = paidInto(phone, bot, (why) => !isOpen || why !== 'profit');
    if (others.length) continue;
    await goToStart(phone, ['']);
    await runStep(phone, `open:gridProDetail orderId=${bot.id} orderType=${bot.kind.type}`);
    const texts = textsOf((await phone.readScreen()).page);
    const text = isOpen
      ? texts.find((one) => one.startsWith('Invested '))
      : texts[texts.indexOf('Total profit') + 1];
    const [shown] = amountsIn(text ?? '');
    if (shown?.coin === coin && Math.abs(shown.amount - Math.abs(paid)) >= shown.unit)
      wrong.push(
        `the page of the ${bot.kind.type} shows ${text}, but the user has paid ${paid} ${coin} for it`,
      );
  }
  return wrong;
};
