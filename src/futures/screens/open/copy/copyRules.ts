import { wholeExitsOf } from '@/futures/exits/displayedExits';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { exitUnits } from '@/futures/exits/exitUnits';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { type InvestmentSource, ownBalance } from '@/futures/open/investmentSource';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

export type Bonus = Extract<InvestmentSource, { type: 'bonus' }>;
export const isBonus = (source: InvestmentSource): source is Bonus => source.type === 'bonus';

interface CopyContext {
  /** The bonus that the user selected before opening the copy form. */
  selectedBonus?: Bonus;
  /** The following values are undefined while loading. */
  bonuses?: readonly Bonus[];
  /** Whether an open position already uses a bonus. */
  isBonusInUse?: boolean;
  minInvest?: string;
}

/**
 * The default source of a copy: the bonus that the user selected before. Without one, it is the first bonus if it is sufficient
 * and none is in use yet, otherwise the user's own money. Undefined while loading.
 */
export const defaultSourceOf = ({
  selectedBonus,
  bonuses,
  isBonusInUse,
  minInvest,
}: CopyContext): InvestmentSource | undefined => {
  if (selectedBonus) return selectedBonus;
  if (!bonuses || isBonusInUse === undefined || minInvest === undefined) return undefined;
  const [bonus] = bonuses;
  const isEnough = bonus && new SafeDecimal(bonus.amount).greaterThanOrEqualTo(minInvest);
  return isEnough && !isBonusInUse ? bonus : ownBalance;
};

/** Exits of a shared position for a copy of any size: without quantities, and with returns in place of amounts. */
export const sharedExitsOf = (order: OneClickOrder): Exits => {
  const toShared = (exit: Exit): Exit => {
    const { mode, by, value, from, slippage, isRecommended } = exit;
    const shared = { mode, by, value, from, slippage, isRecommended };
    if (!exitUnits[by].isMoney) return shared;
    const invested = new SafeDecimal(orNaN(order.quote_invest));
    // Without a known investment, the copy has no such exit.
    if (!invested.greaterThan(0)) return { ...shared, by: 'percent', value: '' };
    const percent = new SafeDecimal(value).div(invested).times(100).toDecimalPlaces(2).toFixed();
    return { ...shared, by: 'percent', value: percent };
  };
  const [tp, sl] = wholeExitsOf(order) ?? noExits;
  return [toShared(tp), toShared(sl)];
};
