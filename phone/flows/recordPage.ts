import { demoUserId } from '../../sandbox/core/demoAccount';
import { moneyToNumber } from '../../sandbox/exchange/money';
import { textsOf } from '../page';
import type { Phone } from '../phone';
import { runStep } from '../steps';
import { goToStart } from '../tours/ways';
import { spentSince } from './complete';
import { amountsIn, movedAmountsOf } from './shownAmounts';
import type { Flow } from './submit';

/** The page from which the form was opened. */
const entrance = ({ steps: [page = '', ...steps] }: Flow) =>
  page === 'open:main' ? [page, ...steps.slice(0, 2)] : [page];

const history = (tab: string) => ['open:dwHistory', tab];

/** Steps to the page with the record of a change, by its kind. Bots have their own page: see `botPage`. */
const recordPages: Readonly<Record<string, (flow: Flow) => readonly string[] | undefined>> = {
  'card.moveIn': () => ['open:PayCardTransferHistory'],
  'card.moveOut': () => ['open:PayCardTransferHistory'],
  'earn.borrow': () => ['open:StructuredLendOrderPage'],
  'earn.invest': entrance,
  'earn.investDual': () => ['open:main', 'Earn', 'Dual', 'Running'],
  'earn.manage': entrance,
  'earn.redeem': entrance,
  'earn.startDualBot': () => ['open:main', 'Earn', 'Dual', 'Running'],
  'rewards.sendPacket': () => history('Red packets'),
  // Large orders are still being filled.
  'spot.createOneClick': ({ money }) =>
    money === 'swaps' ? ['open:main', 'Trade', 'Spot', 'History'] : undefined,
  'wallet.convert': () => history('Conversions'),
  'wallet.convertSmall': () => history('Conversions'),
  'wallet.pay': () => history('Deposits'),
  'wallet.sell': () => history('Conversions'),
  'wallet.withdraw': () => history('Withdrawals'),
};

/**
 * Opens the page with the record of a change. Returns the amounts that have moved since the entry at `start` of the journal, but
 * that the page doesn't show. A balance that has changed also counts.
 */
export const findMissingAmounts = async (phone: Phone, flow: Flow, start: number): Promise<string[]> => {
  const steps = recordPages[flow.change]?.(flow);
  if (!steps) return [];
  const exchange = phone.sandbox.exchange();
  const { ledger } = exchange;
  const moved = movedAmountsOf(exchange, demoUserId, start);
  for (const { from, to, coin } of ledger.journal.slice(start))
    for (const account of [from, to])
      if (account.startsWith(`${demoUserId}/earn/`))
        moved.get(coin)?.push(moneyToNumber(ledger.balance(account, coin)));
  await goToStart(phone, ['']);
  for (const step of steps) await runStep(phone, step);
  const texts = textsOf((await phone.readScreen()).page);
  const shown = texts.flatMap(amountsIn);
  return spentSince(phone, start, flow.money)
    .filter(
      ([coin]) =>
        !shown.some(
          (one) =>
            one.coin === coin && moved.get(coin)?.some((amount) => Math.abs(one.amount - amount) < one.unit),
        ),
    )
    .map(
      ([coin, amount]) =>
        `${amount} ${coin} has moved, but the page with its record shows: ${texts.join(' | ').slice(0, 600)}`,
    );
};
