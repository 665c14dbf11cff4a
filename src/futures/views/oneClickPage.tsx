import { useCallback, useContext, useEffect, useRef } from 'react';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import type { NumOptions } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { SFConfigContext, SFReportContext } from './pageContexts';

// What the pieces of the one-click pages share.

/**
 * Reports what happens, and on which page. It stays the same function.
 *
 * @public
 */
export const useReportInContext = () => {
  const { reportSource } = useContext(SFReportContext);
  const source = useRef(reportSource);
  useEffect(() => {
    source.current = reportSource;
  }, [reportSource]);
  return useCallback((event: string, about?: Record<string, unknown>) => {
    getTradeDependencyInstance().report(event, { source: source.current, ...about });
  }, []);
};

/**
 * What sections of the page tell each other.
 *
 * @public
 */
export const useAllSubjects = () => useContext(SFConfigContext).allSubjects;

const isNumber = (value?: Numeric): value is Numeric =>
  value !== undefined && String(value).trim() !== '' && Number.isFinite(Number(value));

interface Props {
  /** A number, or what stands in for one that isn't known. */
  value?: Numeric;
  formatOptions?: NumOptions;
  textStyle?: StyleProp<TextStyle>;
}

/**
 * A number whose zeros after the point are counted rather than written.
 *
 * @public
 */
export const SubscriptNumber = ({ value, formatOptions, textStyle }: Props) => {
  const { $num } = useTranslators();
  return (
    <Text style={textStyle}>
      {isNumber(value)
        ? $num(value, { precision: 'default', ...formatOptions, subscriptZeros: true })
        : String(value ?? '')}
    </Text>
  );
};
