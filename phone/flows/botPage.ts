import { demoUserId } from '../../sandbox/core/demoAccount';
import { type Holding, isRunning } from '../../sandbox/exchange/bots/bot';
import { extraMarginOf } from '../../sandbox/exchange/kinds/futuresTerms';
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

/** Milliseconds after which arbitrage bots have invested all of an addition. */
const investmentTime = 10_000;

/**
 * Futures grids that have closed a part of their position. They have paid out its profit or loss together with the investment, so
 * the ledger doesn't show what is still invested.
 */
const isReduced = (phone: Phone, { id, kind, ledgerAccount }: Holding) =>
  /^future_.*grid/.test(kind.type) &&
  phone.sandbox
    .exchange()
    .ledger.journal.some(
      ({ from, of, why }) => of === id && why === 'investment' && from.startsWith(ledgerAccount),
    );

/**
 * Types of bots that are a single order. While it waits, the exchange also locks money for its fee. Those that only buy or only
 * sell have no profit.
 */
const singleOrders: ReadonlySet<string> = new Set([
  'smartTrade',
  'spot_lite',
  'stopLimit',
  'stop_limit_pro',
  'trailingStop',
  'twap',
]);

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
    if (others.length || (isOpen && (singleOrders.has(bot.kind.type) || isReduced(phone, bot)))) continue;
    if (isOpen && bot.kind.type.endsWith('fsa')) await phone.advance(investmentTime);
    await goToStart(phone, ['']);
    await runStep(phone, `open:gridProDetail orderId=${bot.id} orderType=${bot.kind.type}`);
    const texts = textsOf((await phone.readScreen()).page);
    // The label and the amount are lines of the same text.
    const investment = texts.find((one) => /^Invested\s/.test(one));
    const text = (isOpen ? investment : texts[texts.indexOf('Total profit') + 1]) ?? '';
    const [shown] = amountsIn(text);
    if (!shown && !singleOrders.has(bot.kind.type))
      wrong.push(
        `the page of the ${bot.kind.type} shows neither an investment nor a profit: ${texts.join(' | ').slice(0, 300)}`,
      );
    const sign = /^[-−]/.test(text) ? -1 : 1;
    const [[, margin] = ['', 0]] = paidInto(phone, bot, (why) => why === 'margin');
    // Extra margin is a part of the investment, or has its own line, depending on the type of the bot.
    const expected = isOpen
      ? [Math.abs(paid), Math.abs(paid) - margin - moneyToNumber(extraMarginOf(bot.request))]
      : [-paid];
    if (shown?.coin === coin && !expected.some((one) => Math.abs(sign * shown.amount - one) < shown.unit))
      wrong.push(
        `the page of the ${bot.kind.type} shows ${text}, but the user has paid ${paid} ${coin} for it`,
      );
  }
  return wrong;
};
