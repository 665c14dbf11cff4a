import { demoUserId } from '../../sandbox/core/demoAccount';
import { moneyToNumber } from '../../sandbox/exchange/money';
import { walletAccountOf } from '../../sandbox/onchain/chain/chain';
import type { Phone } from '../phone';
import { dustOf, findUnconfirmed, isAmountStep, numbersIn } from './amounts';
import { findMissingInput, hasFields, recordsOf, transfersOf } from './records';
import { findWrongAmounts, messagesOf, movedAmountsOf } from './shownAmounts';
import { type Flow, submit } from './submit';

// Completes a form, and compares what the app shows with what the exchange has done.

/** Seconds until the money of an accepted change must have arrived. On-chain and card payments take a while. */
const maxDelay = 30;

/** Title of a notice that lists waiting orders at the first visit to the bots. */
const movedOrdersTitle = 'Stop-limit orders have moved';

/**
 * Amounts by which the user's available balances have decreased, by coin. Negative if they have increased. For transfers, only
 * the spot account counts.
 */
export const spentSince = (phone: Phone, start: number, money = '') => {
  const { ledger, onchain } = phone.sandbox.exchange();
  const wallet = walletAccountOf(onchain.walletOf(demoUserId));
  const availableAccounts = new Set([`${demoUserId}/spot`, wallet]);
  if (money !== 'moves') availableAccounts.add(`${demoUserId}/trader`);
  const spent = new Map<string, number>();
  // Transfers between these accounts don't count.
  for (const { from, to, coin, amount } of ledger.journal.slice(start)) {
    const sign = Number(availableAccounts.has(from)) - Number(availableAccounts.has(to));
    if (sign) spent.set(coin, (spent.get(coin) ?? 0) + sign * moneyToNumber(amount));
  }
  return [...spent].filter(([coin, amount]) => Math.abs(amount) > dustOf(coin));
};

/** Kinds of changes that must appear in the sandbox's records, including the empty one of `Flow.change`. */
const hasRecord =
  /^(bot\.(?!report)|earn\.invest$|spot|futures\.(?!apply|margin$|openAccount|redeemCoupon)|onchain\.operate|rewards\.sendPacket|wallet\.(cancel|convert|move|sell|withdraw)|$)/;

/** Completes a form. Adds each step to `walked`, to reproduce faults. Returns the faults of the result. */
export const complete = async (phone: Phone, flow: Flow, walked: string[]): Promise<string[]> => {
  const { exchange } = phone.sandbox;
  const start = exchange().ledger.journal.length;
  const earlierMessages = new Set(messagesOf((await phone.readScreen()).page).flat());
  const records = new Set(recordsOf(exchange(), demoUserId));
  const requestsBefore = phone.sentChanges().length;
  const { result, pages } = await submit(phone, flow, walked);
  if (result === 'declined') return [];
  if (result !== 'accepted') return [result];
  /** Texts of all messages since the change was accepted. */
  const messages = new Set<string>();
  const readMessages = async () => {
    const known = new Set(pages.flat());
    for (const texts of messagesOf((await phone.readScreen()).page)) {
      // Sheets of the form may still be closing, with a new title or amount.
      const isForm = texts.filter((text) => known.has(text)).length > texts.length / 2;
      if (!isForm && texts[0] !== movedOrdersTitle) for (const text of texts) messages.add(text);
    }
  };
  await readMessages();
  const judge = () => {
    const { money = '' } = flow;
    const spent = spentSince(phone, start, money);
    // Finds amounts that have moved, but that the user neither typed nor confirmed. Only the last pages count, as others could
    // state the same amount by chance.
    const faults = flow.isUnnamed
      ? []
      : findUnconfirmed(spent, { ...flow, steps: walked, pages: pages.slice(-2) });
    if (/spends|swaps|moves/.test(money) && !spent.some(([, amount]) => amount > 0))
      faults.push('nothing was paid');
    if (/returns|swaps/.test(money) && !spent.some(([, amount]) => amount < 0))
      faults.push('nothing came back');
    if (money === 'keeps' && spent.length) faults.push('the balance has changed');
    const changed =
      flow.shows || !hasRecord.test(flow.change)
        ? // The sandbox's records omit these changes. `tryFlow` also checks what the app shows afterwards.
          phone.sentChanges().slice(requestsBefore)
        : [
            ...recordsOf(exchange(), demoUserId).filter((record) => !records.has(record)),
            ...transfersOf(exchange(), demoUserId, start),
          ];
    if (!changed.length) faults.push('no record has changed');
    // Leaves out amounts that are already compared otherwise: records can split them among several coins, or convert them.
    const isAmountCompared = (spent.length > 0 && !flow.isUnnamed) || 'quantity' in (flow.record ?? {});
    const input = walked.filter(
      // Passwords are never sent.
      (step) => !(isAmountCompared && isAmountStep(step)) && !/^fill:[^=]*password=/i.test(step),
    );
    const missing = findMissingInput(input, changed);
    const found = changed.join().slice(0, 500);
    if (missing.length) faults.push(`${missing.join(', ')} is missing in what was created: ${found}`);
    if (flow.record && !hasFields(changed, flow.record))
      faults.push(`${JSON.stringify(flow.record)} was not created, but ${found}`);
    return faults;
  };
  // Some amounts arrive after the response.
  let faults = judge();
  for (let waited = 0; faults.length && waited < maxDelay; waited++) {
    await phone.advance(1000);
    await readMessages();
    faults = judge();
  }
  if (flow.isUnnamed || flow.unproven) return faults;
  const typed = walked.filter(isAmountStep).flatMap(numbersIn);
  const texts = [...messages].filter((text) => !earlierMessages.has(text));
  const wrong = findWrongAmounts(texts, movedAmountsOf(exchange(), demoUserId, start), typed);
  if (wrong.length)
    faults.push(`${wrong.join(', ')} in the message is not in the ledger: ${texts.join(' | ')}`);
  return faults;
};
