import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type Funding, own } from '../../../open/funding';
import type { SimpleFuturesOrder } from '../../../oneClick/oneClickOrder';
import { type TPOrSLParams, type TPSLParams, tpslValueShortcut } from '../../../oneClick/TPSLParams';

type Bonus = Extract<Funding, { source: 'bonus' }>;
export const isBonus = (funding: Funding): funding is Bonus => funding.source === 'bonus';

interface Begin {
  /** The one that the user came with. */
  given?: Bonus;
  bonuses: readonly Bonus[];
  /** Nothing until they are known. */
  hasRunning?: boolean;
  minInvest?: string;
}

/** What pays a copy unless the user says else; nothing while that isn't known. */
export const firstFundingOf = ({ given, bonuses, hasRunning, minInvest }: Begin): Funding | undefined => {
  if (given) return given;
  if (hasRunning === undefined || minInvest === undefined) return undefined;
  const [bonus] = bonuses;
  const isEnough = bonus && new SafeDecimal(bonus.amount).greaterThanOrEqualTo(minInvest);
  return isEnough && !hasRunning ? bonus : own;
};

/** An amount belongs to the money of whoever has set it: as a part of that it means the same to all. */
const forEveryone = (side: TPOrSLParams | undefined, invest?: string): TPOrSLParams | undefined => {
  if (side?.mode !== 'simple_amount') return side;
  const put = new SafeDecimal(invest);
  if (put.isZero()) return undefined;
  const value = new SafeDecimal(tpslValueShortcut(side)).div(put).toDecimalPlaces(4).toFixed();
  return { ...side, mode: 'simple_rate', details: [{ value }] };
};

/** Quantities are the sharer's, too. */
const whole = (side?: TPOrSLParams) => side && { ...side, amount: undefined };

/** The exits of a shared position, for a copy of any size. */
export const sharedExitsOf = ({
  tp_sl_params_for_ui,
  quote_invest,
}: Pick<SimpleFuturesOrder, 'tp_sl_params_for_ui' | 'quote_invest'>): TPSLParams => {
  const { profit, loss } = tp_sl_params_for_ui ?? {};
  return {
    profit: whole(forEveryone(profit, quote_invest)),
    loss: whole(forEveryone(loss, quote_invest)),
  };
};
