/*
 * Wraps `NumberInput` in a box that adds a border, a prefix, a unit and a bubble with a converted
 * value. Parsing, decimals and the maximum stay with `NumberInput`, which receives these props
 * untouched. Focus is tracked at both levels: here for the border and the bubble, and inside
 * `NumberInput` for its label and its check of unfinished numbers.
 */
import type { ReactNode, Ref } from 'react';
import {
  type StyleProp,
  Text,
  type TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { describedByError } from '@/component/form/describedByError';
import { useFieldFocus } from '@/component/form/useFieldFocus';
import type { Numeric } from '@/network/number/SafeDecimal';
import { NumberInput } from './NumberInput';

interface Props
  extends
    ReturnType<typeof describedByError>,
    Pick<TextInputProps, 'onFocus' | 'onBlur' | 'editable' | 'testID' | 'inputAccessoryViewID'> {
  ref?: Ref<TextInput>;
  /**
   * Floats in the field and names it for screen readers. With a `unitName`, that name becomes
   * "Amount (BTC)", for example; without one, no `aria-label` is passed, as even an undefined one
   * would replace the label that `NumberInput` sets by itself.
   */
  label: string;
  /** A plain number. The caller must round values such as prices from the order book. */
  value: string;
  /**
   * Receives an empty text while the number is invalid or ambiguous, so empty doesn't mean that
   * the field is.
   */
  onTextChanged: (text: string) => void;
  /** Maximum number of decimals. */
  precision?: number;
  /** Input that exceeds this value is ignored. */
  maxValue?: Numeric;
  /** A unit, or a control to select one. */
  suffix?: ReactNode;
  /** Unit for screen readers, if it isn't part of the label. */
  unitName?: string;
  /**
   * Rendered as it is. Unlike a `suffix`, a plain string gets no `Text` around it here, so the
   * caller must bring one.
   */
  prefix?: ReactNode;
  /** Converted value, shown above the field while typing. */
  estimate?: string;
  /**
   * For errors that the caller finds. Even if false, `NumberInput` still marks a number that it
   * can't read as invalid.
   */
  isError?: boolean;
  /**
   * Comes last in the list of styles, so a border colour in it would hide those for focus and
   * errors.
   */
  style?: StyleProp<ViewStyle>;
}

/** Compact number field for order forms. */
export const TradeInputV2 = (props: Props) => {
  const { label, suffix, unitName, prefix, estimate, isError = false, style, ...rest } = props;
  // Taken out of `rest` so that they go through `useFieldFocus`, whose handlers are passed to
  // `NumberInput` in their place.
  const { onFocus, onBlur, ...input } = rest;
  const defaultStyle = useStyle(styles);
  const [isFocused, handlers] = useFieldFocus({ onFocus, onBlur });
  return (
    <View style={[defaultStyle.box, isFocused && defaultStyle.focused, isError && defaultStyle.wrong, style]}>
      {prefix}
      <NumberInput
        {...input}
        {...handlers}
        aria-invalid={isError}
        {...(unitName && { 'aria-label': `${label} (${unitName})` })}
        style={defaultStyle.field}
        maxFontSizeMultiplier={1.6}
        inputStyle={defaultStyle.number}
        label={{
          text: label,
          restingTop: 14,
          fontSizes: [11, 14],
        }}
      />
      {typeof suffix === 'string' ? (
        <Text maxFontSizeMultiplier={1.2} style={defaultStyle.unit}>
          {suffix}
        </Text>
      ) : (
        suffix
      )}
      {isFocused && estimate !== undefined && estimate !== '' && (
        <View style={defaultStyle.bubble}>
          <Text numberOfLines={1} style={defaultStyle.estimate}>
            {estimate}
          </Text>
          <View style={defaultStyle.tip} />
        </View>
      )}
    </View>
  );
};

/**
 * The box draws the border, so the inner field gives up its own. The bubble sits on the upper edge
 * of the box and takes no touches, as it covers what is above. Its tip is a square of 6, turned by
 * 45 degrees and lowered by 3, so that its lower half sticks out as an arrow.
 */
const styles = createStyles((t) => ({
  box: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    paddingEnd: 12,
    gap: 8,
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.outline,
  },
  focused: { borderColor: t.accent },
  wrong: { borderColor: t.error },
  field: { flex: 1, minWidth: 0, alignSelf: 'stretch', paddingEnd: 0, borderWidth: 0 },
  number: { fontSize: 16 },
  unit: { ...font.label, color: t.secondary },
  bubble: {
    position: 'absolute',
    start: 8,
    bottom: '100%',
    maxWidth: '100%',
    // Above the label on the border.
    marginBottom: 12,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: corner.tag,
    backgroundColor: t.bubble,
    pointerEvents: 'none',
  },
  estimate: { ...font.tag, color: t.whiteFont, fontVariant: ['tabular-nums'] },
  tip: {
    position: 'absolute',
    start: 8,
    bottom: -3,
    width: 6,
    height: 6,
    transform: [{ rotate: '45deg' }],
    backgroundColor: t.bubble,
  },
}));
