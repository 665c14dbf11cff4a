/*
 * Shows one value of an indicator as a text field between a minus and a plus button. The cell
 * keeps no state: typing and the buttons both report a new text through `onTextChange`, and the
 * caller passes it back as `text`. For the period of a line, the title becomes a checkbox, and a
 * further button opens a palette below the row. Validation is left to the caller, whose `error` is
 * shown at the bottom.
 */
import Minus from 'lucide-react-native/icons/minus';
import Pencil from 'lucide-react-native/icons/pencil';
import Plus from 'lucide-react-native/icons/plus';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { CheckBox } from '@/component/choice/CheckBox';
import { NumberInput } from '@/component/form/number/NumberInput';
import { ErrorText } from '@/component/text/ErrorText';
import { IndicatorLineColorList } from '@/market/chart/indicators/indicatorLines';
import { toNumberOrZero } from '@/network/answer/fields';
import { parseLeadingInteger } from './IndicatorUtils';

interface LineProps {
  isOn: boolean;
  onToggle: (isOn: boolean) => void;
  /**
   * Compared as text with the entries of the palette, so only an exact match marks a choice as
   * checked and gives it a border.
   */
  color: string;
  /**
   * The cell doesn't close the palette after a choice. That is up to the caller, who owns
   * `isPaletteOpen`.
   */
  onColorChange: (color: string) => void;
  /** The palette is shown below the row. */
  isPaletteOpen: boolean;
  onPaletteToggle: () => void;
}

interface Props {
  /**
   * Also names the input, and is part of the labels of the buttons and the palette, so it should
   * differ between the rows of a page.
   */
  title: string;
  /**
   * The input as typed, not a number: it can be empty while the user is editing.
   */
  text: string;
  /**
   * Gets typed text unchanged, but from the buttons a whole number from 1 to `max`.
   */
  onTextChange: (text: string) => void;
  /** Limit of the buttons. Typed values can exceed it, and the caller then passes an `error`. */
  max: number;
  /** Text of a validation error. */
  error?: string;
  /** Settings of the line, if the value is the period of one. */
  line?: LineProps;
}

/** Input field for one value of an indicator, with buttons to decrease and increase it. */
export const IndicatorSettingCell = ({ title, text, onTextChange, max, error, line }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent: activeColor, secondary: mutedColor } = useTheme();
  // Empty text parses to `NaN`, which has to become a number here. As `NaN <= 1` is false, the
  // minus button would otherwise stay enabled and write "NaN" into the field.
  const value = toNumberOrZero(parseLeadingInteger(text));
  // Keeps the result from 1 to `max`, even if the typed value is beyond it: with a `max` of 100,
  // minus turns "250" into 100, not 249. The upper button stays disabled there, as 250 >= 100, so
  // minus is the way back into the range.
  const step = (change: number) => onTextChange(String(Math.min(max, Math.max(1, value + change))));
  return (
    <View style={style.cell}>
      <View style={style.row}>
        {line ? (
          <CheckBox checked={line.isOn} onPress={line.onToggle} label={title} style={style.title} />
        ) : (
          <Text style={[style.title, style.titleText]}>{title}</Text>
        )}
        <View style={style.box}>
          <TouchableOpacity
            aria-label={st('chart_value_less', { title })}
            disabled={value <= 1}
            onPress={() => step(-1)}
            style={style.button}
          >
            <Minus size={16} color={value <= 1 ? mutedColor : activeColor} />
          </TouchableOpacity>
          <NumberInput
            aria-label={title}
            precision={0}
            keyboardType="number-pad"
            maxLength={3}
            value={text}
            onTextChanged={onTextChange}
            style={style.field}
            inputStyle={style.input}
          />
          <TouchableOpacity
            aria-label={st('chart_value_more', { title })}
            disabled={value >= max}
            onPress={() => step(1)}
            style={style.button}
          >
            <Plus size={16} color={value >= max ? mutedColor : activeColor} />
          </TouchableOpacity>
        </View>
        {line && (
          <TouchableOpacity
            aria-label={st('chart_value_color', { title })}
            aria-expanded={line.isPaletteOpen}
            onPress={line.onPaletteToggle}
            style={style.color}
          >
            <Pencil size={12} color={mutedColor} />
            <View style={[style.swatch, { backgroundColor: line.color }]} />
          </TouchableOpacity>
        )}
      </View>
      {line?.isPaletteOpen && (
        <View role="radiogroup" aria-label={st('chart_value_color', { title })} style={style.palette}>
          {IndicatorLineColorList.map((color, index) => (
            <TouchableOpacity
              key={color}
              role="radio"
              aria-checked={color === line.color}
              aria-label={st('chart_color', { number: index + 1 })}
              onPress={() => line.onColorChange(color)}
              style={[style.choice, color === line.color && { borderColor: activeColor }]}
            >
              <View style={[style.swatch, { backgroundColor: color }]} />
            </TouchableOpacity>
          ))}
        </View>
      )}
      {error !== undefined && <ErrorText style={style.error}>{error}</ErrorText>}
    </View>
  );
};

/**
 * The 165 of `box` leave 77 for the input between two buttons of 44. The transparent border of
 * `choice` takes up the same room as the coloured one, so selecting a colour doesn't shift the
 * swatches.
 */
const styles = createStyles((t) => ({
  cell: { paddingHorizontal: 16, paddingVertical: 4 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1 },
  titleText: { ...font.body, color: t.accent },
  box: {
    width: 165,
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  button: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  field: { flex: 1, height: 44, borderWidth: 0, paddingHorizontal: 0 },
  input: { fontSize: 14, textAlign: 'center' },
  color: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  swatch: { width: 20, height: 20, borderRadius: corner.tag },
  palette: { flexDirection: 'row', justifyContent: 'space-between', paddingVertical: 4 },
  choice: {
    width: 30,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: 'transparent',
  },
  error: { ...font.label, textAlign: 'right', color: t.error },
}));
