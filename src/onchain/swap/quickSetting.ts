/*
 * Keeps the preset amounts of quick trades on this device and reads them back so that callers get
 * two usable values. Stored data counts as unknown: each field is checked on its own, by the same
 * rules that `isQuickSettingValid` applies to a whole setting, and a failing one is replaced by
 * its default. Saving writes the setting as it is given.
 */
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { parseStored } from '@/network/store/json';
import { StorageUtils } from '@/network/store/StorageUtils';
import { useStoredText } from '@/network/store/useStoredText';
import { isRecord } from '@/network/values';

/** Preset amounts of quick trades. */
export interface QuickSwapSetting {
  /** In ETH. */
  buyAmount: string;
  /** Percent of the balance. */
  sellPercent: string;
}

const DefaultBuyAmount = '0.01';
const DefaultSellPercent = '50';
const key = 'KEY_TRELM_QUICK_TRADE_SETTING';

/**
 * The pattern runs first, so `''`, `'.5'`, `'1e3'` and `'-1'` never reach `SafeDecimal`. `'0.0'`
 * matches it, but fails as it isn't above 0.
 */
const isAmount = (value: unknown): value is string =>
  typeof value === 'string' && /^\d+(\.\d+)?$/.test(value) && new SafeDecimal(value).greaterThan(0);
const isShare = (value: unknown): value is string =>
  isAmount(value) && new SafeDecimal(value).lessThanOrEqualTo(100);

export const isQuickSettingValid = ({ buyAmount, sellPercent }: QuickSwapSetting): boolean =>
  isAmount(buyAmount) && isShare(sellPercent);

const readSetting = (text: string | undefined): QuickSwapSetting => {
  const storedSetting = parseStored<unknown>(text);
  const { buyAmount, sellPercent } = isRecord(storedSetting) ? storedSetting : {};
  return {
    buyAmount: isAmount(buyAmount) ? buyAmount : DefaultBuyAmount,
    sellPercent: isShare(sellPercent) ? sellPercent : DefaultSellPercent,
  };
};

/** The user's setting, stored on this device. */
export const useQuickSetting = (): QuickSwapSetting => readSetting(useStoredText(key));

export const saveQuickSetting = (setting: QuickSwapSetting) => StorageUtils.setObject(key, setting);
