/*
 * Draws a sheet that lists pairs and lets the user confirm or cancel their move to cross margin.
 * It keeps no state and changes no margin mode itself: its buttons only call the callbacks.
 * `present` in `useMultiAssetMarginToCross` loads it on demand and turns those calls into a
 * boolean answer.
 */
import { ActivityIndicator, Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { VButtonType } from '@/component/button/VButton';
import { SheetFrame } from '@/component/sheet/SheetFrame';

export interface Props {
  /**
   * Each symbol is also the key of its row, so the list must not contain duplicates.
   */
  symbols: readonly string[];
  onSubmit: () => void;
  /**
   * `present` passes `leave` here, so cancelling gives the same false as leaving the sheet.
   */
  onDismiss: () => void;
}

/** Names the pairs whose margin mode is about to change. */
const MultiAssetMarginToCross = ({ symbols, onSubmit, onDismiss }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  // The waiting text and the spinner are the same for each pair from the start, as the props carry
  // no progress.
  return (
    <SheetFrame
      title={st('multi_margin_to_cross')}
      actions={[
        { text: st('button_cancel'), type: VButtonType.default, onPress: onDismiss },
        { text: st('multi_margin_to_cross_yes'), onPress: onSubmit },
      ]}
    >
      <Text style={style.about}>{st('multi_margin_to_cross_about')}</Text>
      {symbols.map((symbol) => (
        <View key={symbol} style={style.row}>
          <Text style={style.symbol}>{symbol}</Text>
          <Text style={style.state}>{st('multi_margin_to_cross_waiting')}</Text>
          <ActivityIndicator size="small" color={theme.accentSub} />
        </View>
      ))}
    </SheetFrame>
  );
};
export default MultiAssetMarginToCross;

const styles = createStyles((t) => ({
  about: { marginBottom: 12, fontSize: 14, lineHeight: 20, color: t.accentSub },
  row: { flexDirection: 'row', alignItems: 'center', columnGap: 8, minHeight: 44 },
  symbol: { flex: 1, fontSize: 14, lineHeight: 20, color: t.accent },
  state: { fontSize: 14, lineHeight: 20, color: t.accentSub },
}));
