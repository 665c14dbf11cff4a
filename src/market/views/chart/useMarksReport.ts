import { replaceEqualDeep } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PriceMarks } from './VelkorKlineView';

/** Props of components that provide marks for a chart, and render nothing themselves. */
export interface MarksProps {
  symbol: ExchangeSymbol;
  onChange: (marks: PriceMarks) => void;
}

export const useMarksReport = (marks: PriceMarks, onChange: MarksProps['onChange']) => {
  const reported = useRef<PriceMarks>({});
  // Updates often contain the same values: report only changes, so that the chart doesn't render again.
  useEffect(() => {
    const next = replaceEqualDeep(reported.current, marks);
    if (next === reported.current) return;
    reported.current = next;
    onChange(next);
  }, [marks, onChange]);
  // Removes the marks when the component unmounts.
  useEffect(
    () => () => {
      reported.current = {};
      onChange({});
    },
    [onChange],
  );
};
