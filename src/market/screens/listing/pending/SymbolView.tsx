import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  base: string;
  quote?: string;
  /** Without the quote coin. */
  isCoinMode?: boolean;
  /** Behind the name. */
  suffix?: ReactNode;
  tradeMode?: ReactNode;
}

/** The name of a pair that is in no catalogue yet. */
export const SymbolView = ({ base, quote, isCoinMode = false, suffix, tradeMode }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <Text numberOfLines={1} style={style.base}>
        {base}
        {quote && !isCoinMode && <Text style={style.quote}>{` / ${quote}`}</Text>}
      </Text>
      {suffix}
      {tradeMode}
    </View>
  );
};

const styles = createStyles((t) => ({
  row: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  base: { flexShrink: 1, fontSize: 14, lineHeight: 20, fontWeight: 'bold', color: t.accent },
  quote: { fontSize: 11, fontWeight: 'normal', color: t.secondary },
}));
