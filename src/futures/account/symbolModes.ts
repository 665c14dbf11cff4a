import { StorageUtils } from '@/network/store/StorageUtils';
import { isRecord } from '@/network/values';
import { FutureMarginType } from '@/order/terms';

// Last chosen margin mode per pair, stored on the device until the user signs out. The server has it, too, except the one-click
// mode `COMPLETELY_ISOLATED`. For the current mode, use `useFuturesSymbolTradeInfo`.

/** Sign-outs remove all keys that contain "futures_". */
const modeKey = 'futures_symbols_mode';

const getSymbolModeStorage = (): Partial<Record<string, FutureMarginType>> => {
  const stored = StorageUtils.getObject<unknown>(modeKey);
  const entries = Object.entries(isRecord(stored) ? stored : {});
  return Object.fromEntries(
    entries.flatMap(([symbol, value]) => {
      const mode = Object.values(FutureMarginType).find((known) => known === value);
      return mode ? [[symbol, mode]] : [];
    }),
  );
};
export const getSymbolMode = (symbol: string): FutureMarginType => getSymbolModeStorage()[symbol] ?? 'CROSS';
export const setSymbolMode = (symbol: string, mode: FutureMarginType) =>
  StorageUtils.setObject(modeKey, { ...getSymbolModeStorage(), [symbol]: mode });
