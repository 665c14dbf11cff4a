/*
 * Offers a share of some total either as a slider or as a row of radio buttons. It keeps no state
 * of its own: the current share comes in as a prop, a drag or tap goes out through onChange, and
 * the display changes once the caller passes the new share back.
 */
import { memo } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TradeSlider } from '@/component/slider/TradeSlider';
import { quickFractions } from './shareOfAmount';

interface Props {
  /** Name of the total, such as "Available balance". */
  label: string;
  /** Fraction from 0 to 1. */
  share: number;
  /**
   * With buttons, gets the tapped fraction as it stands in shares, and is also called when the
   * selected button is tapped again.
   */
  onChange: (share: number) => void;
  /** A slider, or one button per fraction: the user's preference. */
  kind?: 'slider' | 'tradeButton';
  /** Fractions of the buttons. Not used by the slider. */
  shares?: readonly number[];
  disabled?: boolean;
}

/** Selects a fraction of a balance, position or price, with a slider or buttons. */
export const FractionPicker = memo((props: Props) => {
  const { label, share, onChange, kind = 'slider', shares = quickFractions, disabled = false } = props;
  const style = useStyle(styles);
  const num = useNum();
  // The slider returns early, after the hooks, so that their order stays the same if kind changes
  // between renders. It never reads shares.
  if (kind === 'slider')
    return <TradeSlider label={label} progress={share} onProgressChanged={onChange} disabled={disabled} />;
  return (
    <View role="radiogroup" aria-label={label} style={style.row}>
      {shares.map((fraction) => {
        // The match is exact. With shares of 0.25 and 0.5, a share of 0.3 leaves every button
        // unselected.
        const isSelected = fraction === share;
        return (
          <TouchableOpacity
            key={fraction}
            role="radio"
            aria-checked={isSelected}
            disabled={disabled}
            hitSlop={{ top: 8, bottom: 8 }}
            onPress={() => onChange(fraction)}
            style={[style.fraction, isSelected && style.chosen]}
          >
            <Text
              maxFontSizeMultiplier={1.2}
              style={[style.text, isSelected && style.selectedText, disabled && style.disabled]}
            >
              {num(fraction, { style: 'percent', precision: 2 })}
            </Text>
          </TouchableOpacity>
        );
      })}
    </View>
  );
});

/**
 * A button is 28 high, and its hitSlop adds 8 above and below, which gives a touch area of 44. The
 * disabled text style is applied last, so its colour replaces the accent of a selected button.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', gap: 4 },
  fraction: {
    flex: 1,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.tag,
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.fill,
  },
  chosen: { borderColor: t.accent },
  text: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  selectedText: { fontWeight: '600', color: t.accent },
  disabled: { color: t.secondarySub },
}));
