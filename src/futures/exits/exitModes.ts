import type { PlainMessageId } from '@/base/texts/translate';
import type { AppPreference } from '@/order/choices/appPreferences';

interface ExitModeEntry {
  title: PlainMessageId;
  /** Closes at a profit. Otherwise, it limits a loss. */
  takesProfit: boolean;
  /** Name in the server's records of one-click positions. */
  storedName: string;
  /** Settings that store the user's last choice: the unit, the watched price, and whether the slippage is limited. */
  preferences: Record<'unit' | 'watched' | 'slippage', AppPreference>;
}

/** What distinguishes take-profits from stop-losses. */
export const exitModes = {
  tp: {
    title: 'word_take_profit',
    takesProfit: true,
    storedName: 'profit',
    preferences: { unit: 'tpInputMode', watched: 'tpPriceType', slippage: 'oneClickTpSlippageSettings' },
  },
  sl: {
    title: 'futures_stop_loss',
    takesProfit: false,
    storedName: 'loss',
    preferences: { unit: 'slInputMode', watched: 'slPriceType', slippage: 'oneClickSlSlippageSettings' },
  },
} as const satisfies Record<string, ExitModeEntry>;
