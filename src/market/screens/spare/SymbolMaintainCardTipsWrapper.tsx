// Spare: no page uses this component at present. It is kept as a part of this area's interface.

import Construction from 'lucide-react-native/icons/construction';
import type { ReactNode } from 'react';
import { type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { BotOnSymbol } from '@/market/catalogue/maintenance/closedMarketPreset';
import { useMaintainDetail } from '@/market/catalogue/maintenance/useMaintenance';

interface Props extends Pick<BotOnSymbol, 'trend'> {
  symbolInfo?: ExchangeSymbol;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/**
 * Content of a card, replaced by an explanation if its pair can't be traded now. `trend` is the direction of a grid, and currently
 * makes no difference.
 */
export const SymbolMaintainCardTipsWrapper = ({ symbolInfo, style: outerStyle, children, trend }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const detail = useMaintainDetail({ symbol: symbolInfo, trend });
  if (!detail) return children;
  return (
    <View style={[style.card, outerStyle]}>
      <Construction size={48} strokeWidth={1.25} color={theme.secondarySub} />
      <Text style={style.title}>{st('symbol_maintain_tips')}</Text>
      <Text style={style.text}>{detail}</Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { alignItems: 'center', justifyContent: 'center', padding: 16 },
  title: { fontSize: 14, fontWeight: '600', color: t.accent, marginTop: 12 },
  text: { ...font.label, color: t.secondary, textAlign: 'center', marginTop: 4 },
}));
