import { useLocale, useStr } from '@/base/texts/translate';
import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import {
  type ConfigFile,
  ConfigPath,
  LocalConfigData,
  readStrategyConfig,
} from '@/earn/dual/bot/strategyConfig';
import { DualCoinType, type DualProduct } from '@/earn/dual/terms';
import { toOptionalNumber } from '@/network/answer/fields';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { strategies } from './strategies';

/**
 * File with the notes that the user must see before a strategy starts, and the maximum investment. There is one for each type of
 * strategy: buying and selling in turns (`isCycle`), only selling ("covered gain") or only buying ("buy the dip").
 */
export const confirmFileOf = (kind: DCAutoSubOrderType, { dual_type, quote, currency }: DualProduct) => {
  if (strategies[kind].isCycle) {
    // `currency` is the coin that pays, such as USDT, and `quote` the currency of the index price, such as US dollars. They are
    // only the same for pairs of two coins, such as ETH/BTC ("bb").
    const isPairOfCoins = quote === currency;
    return isPairOfCoins ? ConfigPath.dual_buy_sell_bb_config : ConfigPath.dual_buy_sell_config;
  }
  // The "pro" files belong to strategies without a fixed target price.
  const isTargetPrice = kind === 'price_limit';
  if (dual_type === DualCoinType.base)
    return isTargetPrice ? ConfigPath.covered_gain : ConfigPath.covered_gain_pro;
  return isTargetPrice ? ConfigPath.buythedip_config : ConfigPath.buy_the_dip_pro;
};

/** Texts for the confirmation of a strategy in the user's language, and whether they are still loading. */
export const useGetConfirmConfigData = (name: ConfigFile): [Record<string, unknown>, boolean] => {
  const locale = useLocale();
  const st = useStr();
  const { data } = useQuery({ key: ['strategyConfig', name], queryFn: () => readStrategyConfig(name) });
  if (!data) return [{}, true];
  // Texts are stored by language, and `invest_limit` beside them.
  const { [locale]: localized, invest_limit } = data;
  const texts = isRecord(localized) ? localized : {};
  // The user must see the risks before confirming, so missing notes are replaced by the app's own.
  const hasNotes = Array.isArray(texts.notes) && texts.notes.length > 0;
  const section = hasNotes ? texts : { ...texts, notes: LocalConfigData[name].map((id) => st(id)) };
  return [invest_limit === undefined ? section : { ...section, invest_limit }, false];
};

/** The maximum investment in a strategy, which applies in addition to that of the product. Infinite without one. */
export const useInvestLimit = (kind: DCAutoSubOrderType, product: DualProduct, coin: string): number => {
  const [{ invest_limit: limitsByCoin }] = useGetConfirmConfigData(confirmFileOf(kind, product));
  if (!isRecord(limitsByCoin)) return Infinity;
  return toOptionalNumber(limitsByCoin[coin]) ?? Infinity;
};
