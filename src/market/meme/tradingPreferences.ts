import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { usePageFocused } from '@/base/activity/usePageActive';
import { named } from '@/network/named';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';

/** Where the chart of the quick-trade page stands. */
export const KlineLocationMode = named('none', 'top', 'bottom');
export type KlineLocationMode = keyof typeof KlineLocationMode;

export interface TradingPreferences {
  /** Orders are confirmed before they are sent. */
  enableSecondCheck: boolean;
  klineLocation: KlineLocationMode;
  /** A purchase is followed by an order that sells what came of it. */
  isDoubleSell: boolean;
}

export const DEFAULT_PREFERENCE: TradingPreferences = {
  enableSecondCheck: true,
  klineLocation: KlineLocationMode.none,
  isDoubleSell: true,
};

/**
 * What the user has set for the quick trading of meme coins. `setValue` takes all of it; nothing brings the defaults back.
 * Whether orders are confirmed is each user's own choice.
 */
export const useTradingPreferences = () => {
  const userId = useAccountInfoUserId() ?? '';
  const { value, setValue, isInitialized } = useStateFromLocalStorage<Partial<TradingPreferences>>({
    key: `KEY_MEME_TRADE_PREFERENCE${userId}`,
    valueType: ValueType.object,
    isActive: usePageFocused(),
  });
  return { value: { ...DEFAULT_PREFERENCE, ...value }, setValue, isInitialized };
};
