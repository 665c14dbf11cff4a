import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import type { SmartRebalanceOrder } from '@/bot/read/portfolioRecord';
import { SmartRebalanceMode, SRMomentumSubtype } from '@/bot/terms';
import { type Data, parseJsonRecord } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type CoinShare, sharesByWeight } from './shares';

// A rebalancing bot holds several coins, each with a share of the investment. Its rule says when it trades to restore these shares:
// `periodic`, or once a coin deviates too far (`threshold`). `momentum` gives the coins new shares by how much they have risen.

/** A coin with its share as a fraction, such as "0.25". */
export interface PortfolioCoin {
  base: string;
  percent: string | number;
  isDeleted?: boolean;
}

/** Result of `ruleRequest`. */
export interface RuleRequest {
  rebalance_enabled: boolean;
  rebalance_trigger_type?: string;
  rebalance_param?: string;
}

type Basket = Pick<SmartRebalanceOrder, 'coins'>;

/** Current coins of a bot. Weights of older bots can have any sum, and are converted to percentages. */
export const coinSharesOf = (basket: Basket, quote: string): CoinShare[] => {
  const currentCoins = heldCoins(basket);
  const shares = sharesByWeight(currentCoins.map(({ percent }) => percent));
  return currentCoins.map(({ base }, i) => ({ key: `${base}/${quote}`, percent: shares[i] ?? '' }));
};

/** Whether the bot has the coins of `portfolio`, with the same shares. `ignoresShares`: only compares the coins. */
export const areSameCoins = (basket: Basket, portfolio: readonly PortfolioCoin[], ignoresShares: boolean) => {
  // The quote coin doesn't matter for the comparison, so it is empty in all keys.
  const currentCoins = coinSharesOf(basket, '');
  const newCoins = portfolio.filter(({ isDeleted }) => !isDeleted);
  return (
    currentCoins.length === newCoins.length &&
    newCoins.every(({ base, percent }) => {
      const coin = currentCoins.find(({ key }) => key === `${base}/`);
      if (!coin) return false;
      return ignoresShares || new SafeDecimal(percent).times(100).equals(coin.percent);
    })
  );
};

const { periodic, threshold, momentum } = SmartRebalanceMode;

/** Fields that a momentum rule uses. `ror` is the required return. Undefined for unknown types. */
const momentumFields = ({ sub_type, check_profit }: Data): readonly string[] | undefined => {
  if (sub_type === SRMomentumSubtype.momentum_threshold) return ['sub_type', 'percents', 'ror'];
  if (sub_type !== SRMomentumSubtype.momentum_periodic) return undefined;
  const periodicFields = ['sub_type', 'percents', 'interval', 'check_profit'];
  return check_profit === true ? [...periodicFields, 'ror'] : periodicFields;
};

/** Compares the parameters of two momentum rules. Rules of unknown types always count as changed. */
const isSameMomentum = (currentParam: string, newParam: string | undefined): boolean => {
  const [before, after] = [parseJsonRecord(currentParam), parseJsonRecord(newParam)];
  const fields = momentumFields(before);
  return fields?.every((name) => JSON.stringify(before[name]) === JSON.stringify(after[name])) ?? false;
};

/** Whether `rule` has to be sent. If in doubt, it is: sending a rule that the bot already has does no harm. */
const needsRuleRequest = (basket: SmartRebalanceOrder, rule: RuleRequest): boolean => {
  // If the server omits the parameter, the form sends an empty one, which is no change.
  const { rebalanceEnabled, rebalanceTriggerType: type, rebalanceParam = '' } = basket;
  if (rule.rebalance_enabled !== rebalanceEnabled) return true;
  if (rule.rebalance_trigger_type !== type) return true;
  if (type === periodic || type === threshold) return rule.rebalance_param !== rebalanceParam;
  if (type === momentum) return !isSameMomentum(rebalanceParam, rule.rebalance_param);
  // Rebalancing was off and stays off, or its type is unknown.
  return true;
};

/**
 * Compares the settings that the user has edited with those of the bot. Returns which of the two requests are needed: `editCoin` to
 * change the coins, `editParam` to change the rule. With `ignoresShares`, other shares of the same coins are no change.
 */
export const compareEditInfo = (
  { exchangeSROrder: basket }: Pick<ExchangeOrder, 'exchangeSROrder'>,
  portfolio: readonly PortfolioCoin[],
  rule: RuleRequest,
  ignoresShares = false,
): { editCoin: boolean; editParam: boolean } => ({
  editCoin: basket !== undefined && !areSameCoins(basket, portfolio, ignoresShares),
  editParam: basket !== undefined && needsRuleRequest(basket, rule),
});
