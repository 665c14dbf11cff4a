import { useSyncExternalStore } from 'react';
import { useStr } from '@/base/texts/translate';
import { useTagRules } from '@/market/tags/useTagRules';
import { getDetail, type MaintenanceQuery } from './maintainDetail';
import { SymbolMaintainUtils } from './SymbolMaintainUtils';

const { subscribeMaintain, subscribeCloseMarket, getMaintainSymbol, getCloseMarketSymbol } =
  SymbolMaintainUtils;
const noSubscription = () => () => {};

/** Keys of the pairs under maintenance. Updates only while active. */
export const useMaintainSymbolList = (active = true): readonly string[] =>
  useSyncExternalStore(active ? subscribeMaintain : noSubscription, getMaintainSymbol);

/** Keys of the pairs whose underlying market is closed. Updates only while active. */
export const useCloseMarketList = (active = true): readonly string[] =>
  useSyncExternalStore(active ? subscribeCloseMarket : noSubscription, getCloseMarketSymbol);

interface MaintenanceTextOptions extends Pick<MaintenanceQuery, 'symbol' | 'botType' | 'trend'> {
  /** The text names the pair that can't be traded. */
  namesPair?: boolean;
}

/** Explains why a pair can't be traded now. Empty if it can. */
export const useMaintainDetail = ({ namesPair, ...query }: MaintenanceTextOptions): string => {
  const st = useStr();
  const tagRules = useTagRules();
  // These listeners are called after each poll, which also updates the closed markets.
  return useSyncExternalStore(subscribeMaintain, () =>
    // `isManualTrade` adds the name of the pair. Forms for manual trades were the first to use it.
    getDetail({ ...query, isManualTrade: namesPair, tagRules, $st: st }),
  );
};
