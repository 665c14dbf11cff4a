import { replaceEqualDeep } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PriceMarks } from './VelkorKlineView';

/**
 * Props of components that load the user's orders, positions and trades in a pair, and pass them to its chart as marks. They render
 * nothing themselves. As components, they can load later than the chart, and differ between spot and futures pairs.
 */
export interface MarksProps {
  symbol: ExchangeSymbol;
  onChange: (marks: PriceMarks) => void;
}

/** Calls `onChange` with the marks when they change, and with none when the component unmounts. */
export const useMarksReport = (marks: PriceMarks, onChange: MarksProps['onChange']) => {
  const reported = useRef<PriceMarks>({});
  // Updates often contain the same values: report only changes, so that the chart doesn't render again.
  useEffect(() => {
    // Returns the previous object if all values are equal.
    const next = replaceEqualDeep(reported.current, marks);
    if (next === reported.current) return;
    reported.current = next;
    onChange(next);
  }, [marks, onChange]);
  useEffect(
    () => () => {
      reported.current = {};
      onChange({});
    },
    [onChange],
  );
};
