import { $st } from '@/base/texts/translate';
import { formatRequestNumber, type Summary } from '@/bot/create/summary';
import type { GridForm } from '@/bot/grid/gridForm';
import { initialFundsOf } from '@/bot/grid/initialFunds';
import type { LoanGridForm } from '@/bot/loanGrid/loanGridForm';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Idle money up to this share of the investment isn't mentioned, as most grids have a small remainder. */
const minIdleShare = 0.01;

/** How a new spot grid splits its investment at the start: base coin, quote coin, and money that it can't use. */
export const investmentParts = (form: GridForm): Summary['parts'] => {
  const initialFunds = initialFundsOf(form);
  if (!initialFunds) return undefined;
  // Rounded to the displayed decimals, so that they add up to 100%.
  const baseShare = initialFunds.baseShare.toDecimalPlaces(4);
  const isIdleMentioned = initialFunds.idleShare.greaterThan(minIdleShare);
  const idleShare = isIdleMentioned ? initialFunds.idleShare.toDecimalPlaces(4) : new SafeDecimal(0);
  const quoteShare = new SafeDecimal(1).minus(baseShare).minus(idleShare);
  const { baseDisplay, quoteDisplay } = form.symbol;
  const idleAmount = formatRequestNumber(initialFunds.idle.toSignificantDigits(3).toFixed(), {
    precision: 8,
    coin: quoteDisplay,
  });
  return [
    { title: $st('bot_grid_confirm_share', { coin: baseDisplay }), share: baseShare.toNumber() },
    { title: $st('bot_grid_confirm_share', { coin: quoteDisplay }), share: quoteShare.toNumber() },
    { title: $st('bot_grid_confirm_idle', { amount: idleAmount ?? '' }), share: idleShare.toNumber() },
  ];
};

/**
 * Adds the collateral of a loan grid to its parts: the bot holds it, too, although it only trades the loan. So `parts` are shares
 * of the loan, and the result are shares of loan and collateral together.
 */
export const withCollateral = (
  parts: Summary['parts'],
  { earnCoin, symbol, leverageRate }: LoanGridForm,
): Summary['parts'] => {
  // In units of the collateral: 0.5 for a loan of half its value.
  const loan = Number(leverageRate);
  // `investmentParts` returns the base coin first, then the quote coin.
  const collateralIndex = earnCoin === symbol.base ? 0 : 1;
  return parts?.map(({ title, share }, i) => {
    const collateral = i === collateralIndex ? 1 : 0;
    return { title, share: (share * loan + collateral) / (loan + 1) };
  });
};
