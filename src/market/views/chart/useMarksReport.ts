import { replaceEqualDeep } from '@tanstack/react-query';
import { type Dispatch, type SetStateAction, useEffect } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PriceMarks } from './VelkorKlineView';

/** Props of components that provide marks for a chart, and render nothing themselves. */
export interface MarksProps {
  symbol: ExchangeSymbol;
  onChange: Dispatch<SetStateAction<PriceMarks>>;
}

export const useMarksReport = (marks: PriceMarks, onChange: MarksProps['onChange']) => {
  // Updates often contain the same values: keep the old object then, so that the chart doesn't render again.
  useEffect(() => onChange((last) => replaceEqualDeep(last, marks)), [marks, onChange]);
  // Removes the marks when the component unmounts.
  useEffect(() => () => onChange({}), [onChange]);
};
