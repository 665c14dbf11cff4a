import { useSyncExternalStore } from 'react';
import { useStr } from '@/base/texts/translate';
import { type DetailQuestion, getDetail } from './maintainDetail';
import { SymbolMaintainUtils } from './SymbolMaintainUtils';

const { subscribeMaintain, subscribeCloseMarket, getMaintainSymbol, getCloseMarketSymbol } =
  SymbolMaintainUtils;
const followNothing = () => () => {};

/** The keys of the pairs under maintenance, kept up to date while active. */
export const useMaintainSymbolList = (active = true): readonly string[] =>
  useSyncExternalStore(active ? subscribeMaintain : followNothing, getMaintainSymbol);

/** The keys of the pairs whose market is closed, kept up to date while active. */
export const useCloseMarketList = (active = true): readonly string[] =>
  useSyncExternalStore(active ? subscribeCloseMarket : followNothing, getCloseMarketSymbol);

/** Why a pair can't be traded now; empty when it can. */
export const useMaintainDetail = (question: Omit<DetailQuestion, '$st'>): string => {
  const st = useStr();
  return useSyncExternalStore(subscribeMaintain, () => getDetail({ ...question, $st: st }));
};
