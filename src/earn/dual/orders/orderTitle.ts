import type { Translate } from '@/base/texts/translate';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import { DualCoinType, DualInvestTag } from '@/earn/dual/terms';

/**
 * Title of a dual investment or bot, such as "BTC-USDT take profit". Only bots have a `strategy`. Empty if neither tag nor
 * strategy determines a title.
 */
export const parseDualOrderTitle = (
  tag: DualInvestTag | 'unknown' | undefined,
  side: DualCoinType | 'unknown',
  base: string,
  currency: string,
  st: Translate,
  strategy?: DCAutoSubOrderType,
): string => {
  // `side` is the invested coin, which may be converted to the other one at the end: the base coin is sold.
  const isSale = side === DualCoinType.base;
  const buyLower = st('dual_auto_fixed_price_buy_coin_1', { base });
  const takeProfit = st('dual_v2_take_profit_title');
  switch (strategy) {
    case 'price_limit':
      // This tag stands for a purchase, so it takes precedence over the side.
      if (tag === DualInvestTag.buyTheDip) return buyLower;
      return isSale ? `${base} ${takeProfit}` : buyLower;
    case 'price_limit_market_bound':
      return isSale ? `${base} ${takeProfit}` : buyLower;
    // Titled by the market that they are made for: "Calm market: sell higher".
    case 'target_return':
    case 'price_limit_bound': {
      const direction = st(
        isSale ? 'dcfm_vibrator_invest_base_title' : 'dcfm_vibrator_invest_currency_title',
      );
      return `${st('dcfm_vibrator_invest')} ${direction}`;
    }
    default:
  }
  // Orders, and bots with any other strategy. The invested coin comes first. Both text ids mean "dual investment".
  if (isSale) {
    if (tag === DualInvestTag.takeProfit) return `${base}-${currency} ${takeProfit}`;
    if (tag === DualInvestTag.dualCoin) return `${base}-${currency} ${st('dual_v2_fm_currcy')}`;
    return '';
  }
  if (side !== DualCoinType.currency) return '';
  if (tag === DualInvestTag.buyTheDip) return buyLower;
  return `${currency}-${base} ${st('dual_coin_finance')}`;
};
