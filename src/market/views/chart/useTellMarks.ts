import { replaceEqualDeep } from '@tanstack/react-query';
import { type Dispatch, type SetStateAction, useEffect } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PriceMarks } from './VelkorKlineView';

/** For what draws nothing itself, but tells a chart what its user has in the pair. */
export interface MarksProps {
  symbol: ExchangeSymbol;
  onChange: Dispatch<SetStateAction<PriceMarks>>;
}

export const useTellMarks = (marks: PriceMarks, onChange: MarksProps['onChange']) => {
  // What is held is told again and again: the chart hears of it when a line has changed.
  useEffect(() => onChange((last) => replaceEqualDeep(last, marks)), [marks, onChange]);
  useEffect(() => () => onChange({}), [onChange]);
};
