/*
 * Draws the row in which the margin mode and the leverage of a futures pair are changed, with a
 * guide text below it. The margin mode is left to MarginModeMenu, while the leverage, its options
 * and the handler of a choice come from useSettingLeverageSheet, so the component keeps no state
 * of its own. A choice in the drop-down goes straight back to that hook.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { DropDownSelector } from '@/component/choice/DropDownSelector';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { MarginModeMenu } from '@/futures/screens/open/oneClick/MarginModeMenu';
import { OnceGuide } from '@/futures/screens/pieces/OnceGuide';
import { useSettingLeverageSheet } from './useSettingLeverageSheet';

/** How the pair is traded: its margin mode and its leverage. Empty until the server has told them. */
export const FutureTypeBar = ({ symbol }: { symbol: ExchangeSymbol }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { leverage, leverageOptions, changeLeverageWithSelectedOption } = useSettingLeverageSheet({ symbol });
  // A leverage of 20 becomes "20x", and an undefined one "--". The label of the selector and its
  // visible child share this text, so they can't differ.
  const shown = leverage === undefined ? '--' : `${leverage}x`;
  return (
    <>
      <View style={style.bar}>
        <MarginModeMenu symbol={symbol} />
        <View style={style.part}>
          <DropDownSelector
            label={`${st('futures_leverage')}: ${shown}`}
            options={leverageOptions}
            onSelect={changeLeverageWithSelectedOption}
          >
            <Text style={style.leverage}>{shown}</Text>
          </DropDownSelector>
        </View>
      </View>
      <OnceGuide name="marginModeExplained" text={st('margin_mode_guide')} />
    </>
  );
};

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', gap: 6 },
  part: {
    flex: 1,
    flexDirection: 'row',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  leverage: { ...font.label, fontWeight: '600', color: t.accent },
}));
