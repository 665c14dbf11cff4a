import { isRecord } from '@/network/values';
import { StorageUtils } from '@/network/store/StorageUtils';
import { FutureMarginType } from '../terms/orders';

// What the phone remembers of pairs, whoever is signed in.

const multiKey = 'futures_multi_symbols';
const modeKey = 'futures_symbols_mode';

export const getMultiSymbol = (): Set<string> => {
  const stored = StorageUtils.getObject<unknown>(multiKey);
  return new Set(Array.isArray(stored) ? stored.filter((name) => typeof name === 'string') : []);
};
export const isMultiSymbol = (symbol: string): boolean => getMultiSymbol().has(symbol);
export const setMultiSymbol = (symbol: string, isOn: boolean) => {
  const symbols = getMultiSymbol();
  if (isOn) symbols.add(symbol);
  else symbols.delete(symbol);
  StorageUtils.setObject(multiKey, [...symbols]);
};

export const getSymbolModeStorage = (): Partial<Record<string, FutureMarginType>> => {
  const stored = StorageUtils.getObject<unknown>(modeKey);
  const entries = Object.entries(isRecord(stored) ? stored : {});
  return Object.fromEntries(
    entries.flatMap(([symbol, value]) => {
      const mode = Object.values(FutureMarginType).find((known) => known === value);
      return mode ? [[symbol, mode]] : [];
    }),
  );
};
export const hasSymbolMode = (symbol: string): boolean => symbol in getSymbolModeStorage();
export const getSymbolMode = (symbol: string): FutureMarginType => getSymbolModeStorage()[symbol] ?? 'CROSS';
export const setSymbolMode = (symbol: string, mode: FutureMarginType) =>
  StorageUtils.setObject(modeKey, { ...getSymbolModeStorage(), [symbol]: mode });
