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
  // "Buy BTC lower" and "take profit".
  const purchase = st('dual_auto_fixed_price_buy_coin_1', { base });
  const sale = st('dual_v2_take_profit_title');
  // For this strategy, the tag `buyTheDip` means a purchase, whichever coin was invested.
  if (strategy === 'price_limit')
    return isSale && tag !== DualInvestTag.buyTheDip ? `${base} ${sale}` : purchase;
  if (strategy === 'price_limit_market_bound') return isSale ? `${base} ${sale}` : purchase;
  if (strategy === 'target_return' || strategy === 'price_limit_bound') {
    // Such as "Calm market: sell higher".
    const direction = st(isSale ? 'dcfm_vibrator_invest_base_title' : 'dcfm_vibrator_invest_currency_title');
    return `${st('dcfm_vibrator_invest')} ${direction}`;
  }
  // Orders, and bots with any other strategy. The invested coin comes first. Both text ids mean "dual investment".
  if (isSale) {
    if (tag === DualInvestTag.takeProfit) return `${base}-${currency} ${sale}`;
    if (tag === DualInvestTag.dualCoin) return `${base}-${currency} ${st('dual_v2_fm_currcy')}`;
    return '';
  }
  if (side !== DualCoinType.currency) return '';
  if (tag === DualInvestTag.buyTheDip) return purchase;
  return `${currency}-${base} ${st('dual_coin_finance')}`;
};
