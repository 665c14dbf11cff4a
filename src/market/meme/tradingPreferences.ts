import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { stringEnum } from '@/network/stringEnum';

/** Position of the chart on the quick-trade page. */
export const KlineLocationMode = stringEnum('none', 'top', 'bottom');
export type KlineLocationMode = keyof typeof KlineLocationMode;

export interface TradingPreferences {
  /** Asks for confirmation before an order is sent. */
  enableSecondCheck: boolean;
  klineLocation: KlineLocationMode;
  /** Places a sell order for the bought coins after each purchase, at twice their price. */
  isDoubleSell: boolean;
}

export const DEFAULT_PREFERENCE: TradingPreferences = {
  enableSecondCheck: true,
  klineLocation: KlineLocationMode.none,
  isDoubleSell: true,
};

/** The settings for quick trades of meme coins, stored separately for each user. `setValue` replaces all of them. */
export const useTradingPreferences = () => {
  const userId = useAccountInfoUserId() ?? '';
  const { value, setValue, isInitialized } = useStateFromLocalStorage<Partial<TradingPreferences>>({
    key: `KEY_MEME_TRADE_PREFERENCE${userId}`,
    valueType: ValueType.object,
    isActive: usePageFocused(),
  });
  return { value: { ...DEFAULT_PREFERENCE, ...value }, setValue, isInitialized };
};
