/*
 * Provides a radio button and a group that connects several of them. The group hands its selected
 * value and its onChange to each button, built from options or given as a child, and a tapped
 * button calls back with its own value. No selection is stored here, so the mark moves only when
 * the caller passes a new selected value.
 */
import { Children, cloneElement, isValidElement, memo, type ReactNode } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/**
 * Values are compared strictly, so the text '1' and the number 1 are different options.
 */
type Value = string | number;

/** The `select…` styles are added to the others while a button is selected. */
interface OptionStyles {
  iconStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  selectIconStyle?: StyleProp<ViewStyle>;
  selectLabelStyle?: StyleProp<TextStyle>;
}

interface RadioButtonProps extends OptionStyles {
  value: Value;
  /**
   * A string is wrapped in a styled text. Any other node is shown as it is, without the label
   * styles.
   */
  label: ReactNode;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  /** The selected value of the group. */
  selected?: Value;
  onSelected?: (value: Value) => void;
}

/**
 * The hitSlop adds 2 above and below and 7 at the sides. That is half of the group's gaps of 4 in
 * a column and 14 in a row, so the touch areas of neighbours meet but don't overlap.
 */
export const RadioButton = memo((props: RadioButtonProps) => {
  const { value, label, disabled, selected, onSelected, style } = props;
  const defaultStyle = useStyle(styles);
  const isSelected = selected === value;
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isSelected}
      disabled={disabled}
      hitSlop={{ top: 2, bottom: 2, left: 7, right: 7 }}
      onPress={() => onSelected?.(value)}
      style={[defaultStyle.button, disabled && defaultStyle.disabled, style]}
    >
      <View style={[defaultStyle.mark, props.iconStyle, isSelected && props.selectIconStyle]}>
        {isSelected && <View style={defaultStyle.dot} />}
      </View>
      {typeof label === 'string' ? (
        <Text style={[defaultStyle.label, props.labelStyle, isSelected && props.selectLabelStyle]}>
          {label}
        </Text>
      ) : (
        label
      )}
    </TouchableOpacity>
  );
});

/** The styles of `OptionStyles` only apply to `options`. */
interface GroupProps extends OptionStyles {
  /** Alternatively, pass `RadioButton` elements with their own styles as children. */
  options?: RadioButtonProps[];
  children?: ReactNode;
  selected?: Value;
  onChange: (value: Value) => void;
  vertical?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Tells elements from text and other plain children. The type argument only informs the compiler
 * and doesn't check that the element is a RadioButton.
 */
const isButton = isValidElement<RadioButtonProps>;

/** Arranges radio buttons. The caller must update `selected`. */
export const RadioGroup = ({
  options,
  children,
  selected,
  onChange,
  vertical,
  style,
  ...optionStyles
}: GroupProps) => {
  const defaultStyle = useStyle(styles);
  // An empty options list falls back to the children. Styles of the group replace those of an
  // option, and selected and onSelected come last so that an option can't override them. Among
  // children, only direct ones are connected: a button nested in another view gets neither prop.
  const buttons = options?.length
    ? options.map((option) => (
        <RadioButton
          key={option.value}
          {...option}
          {...optionStyles}
          selected={selected}
          onSelected={onChange}
        />
      ))
    : Children.map(children, (child) =>
        isButton(child)
          ? cloneElement(child, { key: child.props.value, selected, onSelected: onChange })
          : child,
      );
  return (
    <View role="radiogroup" style={[vertical ? defaultStyle.column : defaultStyle.row, style]}>
      {buttons}
    </View>
  );
};

/**
 * The dot fills what the mark leaves free: 11 less two borders of 1 and two paddings of 2 is 5. A
 * caller that enlarges the mark through iconStyle enlarges the dot too.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14 },
  column: { gap: 4 },
  // Enlarges the touch area without overlapping the next row.
  button: { minHeight: 40, flexDirection: 'row', alignItems: 'center' },
  disabled: { opacity: 0.4 },
  mark: { width: 11, height: 11, padding: 2, borderWidth: 1, borderRadius: 12, borderColor: t.accentSub },
  dot: { flex: 1, borderRadius: corner.card, backgroundColor: t.accentSub },
  label: { flexShrink: 1, marginStart: 5, ...font.tag, color: t.accentSub },
}));
