import { replaceEqualDeep } from '@tanstack/react-query';
import { type Dispatch, type SetStateAction, useEffect } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { PriceMarks } from '../../../../views/chart/VelkorKlineView';
import { useFuturesMarks } from './useFuturesMarks';
import { useSpotMarks } from './useSpotMarks';

interface Props {
  symbol: ExchangeSymbol;
  onChange: Dispatch<SetStateAction<PriceMarks>>;
}

const useTell = (marks: PriceMarks, onChange: Props['onChange']) => {
  // What is held is told again and again: the chart hears of it when a line has changed.
  useEffect(() => onChange((last) => replaceEqualDeep(last, marks)), [marks, onChange]);
  useEffect(() => () => onChange({}), [onChange]);
};

const SpotMarks = ({ symbol, onChange }: Props) => {
  useTell(useSpotMarks(symbol), onChange);
  return null;
};

const FuturesMarks = ({ symbol, onChange }: Props) => {
  useTell(useFuturesMarks(symbol), onChange);
  return null;
};

/** Draws nothing itself: tells a chart what its user has in the pair. */
export const OwnMarks = (props: Props) =>
  (props.symbol.isSpot ?? true) ? <SpotMarks {...props} /> : <FuturesMarks {...props} />;
