/*
 * Draws a number field with a floating label, optional step buttons, and either quick-fill tags or
 * a help mark at its end. Typing and stepping both report through onTextChanged, and the value
 * shown is the one passed in, so the parent has to store what it hears and hand it back. Focus is
 * the only state kept here: together with a non-empty value it decides whether the label is
 * raised. Tags take precedence over the tip, which appears only when there are none.
 */
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { type ReactNode, useState } from 'react';
import { type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles } from '@/app/base/theme/styles';
import type { Theme } from '@/app/base/theme/theme';
import { useStr } from '@/app/base/texts/translate';
import { SingleAlert } from '@/component/alert/Alert';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Constants } from '@/platform/constants';
import { FloatingLabel } from './FloatingLabel';
import { NumberInput, type NumberInputProps } from './NumberInput';

/**
 * outputRange0, less 1, is where the label rests from the top of the box; labelSize0 and
 * labelSize1 go to FloatingLabel as its pair of font sizes. A change of containerHeight needs a
 * matching outputRange0, or the resting label sits off the middle.
 */
const sizes = {
  small: { containerHeight: 30, outputRange0: 6, labelSize0: 11, labelSize1: 12 },
  max: { containerHeight: 44, outputRange0: 14, labelSize0: 12, labelSize1: 13 },
  normal: { containerHeight: 35, outputRange0: 8, labelSize0: 12, labelSize1: 13 },
};

interface Props extends Omit<NumberInputProps, 'style' | 'suffix'> {
  /**
   * Passed in by the caller and not read from a hook, so the field can be drawn in another theme
   * than the page around it.
   */
  theme: Theme;
  label: string;
  /** What lies behind the label where it cuts the border. */
  labelBG?: string;
  size?: keyof typeof sizes;
  borderColor?: string;
  containerStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  /** Fill the field at one tap. */
  tag?: (string | ReactNode)[];
  tagDisabled?: boolean;
  tagWrapStyle?: StyleProp<ViewStyle>;
  tagTextStyle?: StyleProp<TextStyle>;
  /**
   * Gets the position in tag, and filling in the value is left to the caller. String tags use
   * their text as React key, so two equal strings in one list would clash.
   */
  onSelectTagIndex?: (index: number) => void;
  /**
   * Opened in an alert by the question mark; ignored while tag has entries.
   */
  tip?: string;
  suffix?: string;
  prefix?: ReactNode;
  /** No buttons that make the number smaller and larger. */
  hideFixBar?: boolean;
}

/** One unit of the last decimal that may be typed, and never below 0. */
const stepped = (value: string | undefined, precision: number, direction: 1 | -1): string => {
  // The precision sets the size of the step: 2 gives 0.01, or -0.01 when the direction is -1, and
  // 0 gives 1.
  const step = new SafeDecimal(10).pow(-precision).times(direction);
  // Number(value) is falsy for undefined, an empty string, zero and text that is no number, so all
  // of these start from 0. Other values go to SafeDecimal as the original string, which spares
  // them the rounding of a floating-point number.
  const next = new SafeDecimal(Number(value) ? (value ?? 0) : 0).plus(step);
  // With precision 2, '0.005' less 0.01 would be -0.005 and becomes '0'.
  return SafeDecimal.max(next, 0).toFixed();
};

/** A number field whose label rests inside it, and sits on its border while it is in use. */
export const LabelInput = (props: Props) => {
  const {
    theme,
    label,
    labelBG,
    size = 'normal',
    borderColor,
    containerStyle,
    labelStyle,
    tip,
    tag,
    ...rest
  } = props;
  // Taken out so that they do not reach NumberInput: whatever remains in input is spread onto it.
  // hideFixBar defaults to true, so the step buttons appear only when a caller passes false.
  const {
    tagDisabled,
    tagWrapStyle,
    tagTextStyle,
    onSelectTagIndex,
    suffix,
    prefix,
    hideFixBar = true,
    ...input
  } = rest;
  // The default of 0 counts for the step buttons alone; NumberInput still receives the precision
  // as the caller gave it, undefined included.
  const { value, precision = 0, onTextChanged } = input;
  const style = styles(theme);
  const st = useStr();
  const [isFocused, setFocused] = useState(false);
  const { containerHeight, outputRange0, labelSize0, labelSize1 } = sizes[size];
  // A plain function that returns an element, not a component, so a new render does not remount
  // the buttons. Each tap steps from the value of the latest render.
  const fixButton = (direction: 1 | -1, Icon: typeof Plus, name: string) => (
    <TouchableOpacity
      aria-label={name}
      hitSlop={8}
      style={style.fix}
      onPress={() => onTextChanged?.(stepped(value, precision, direction))}
    >
      <Icon size={14} color={theme.colorText} />
    </TouchableOpacity>
  );

  return (
    <View
      style={[
        style.box,
        { height: containerHeight },
        borderColor !== undefined && { borderColor },
        containerStyle,
      ]}
    >
      {!hideFixBar && fixButton(-1, Minus, st('input_less'))}
      {prefix !== undefined && <View style={style.prefix}>{prefix}</View>}
      <NumberInput
        aria-label={label}
        {...input}
        style={style.input}
        inputStyle={{ fontSize: 13 }}
        onFocus={(event) => {
          // This handler replaces the one spread in from input, so the caller's onFocus has to be
          // called by hand, as onBlur is below.
          setFocused(true);
          input.onFocus?.(event);
        }}
        onBlur={(event) => {
          setFocused(false);
          input.onBlur?.(event);
        }}
      />
      {suffix !== undefined && <Text style={style.suffix}>{suffix}</Text>}
      {tag?.length ? (
        <View style={style.tags}>
          {tag.map((entry, index) => (
            <TouchableOpacity
              key={typeof entry === 'string' ? entry : index}
              disabled={tagDisabled}
              hitSlop={10}
              onPress={() => onSelectTagIndex?.(index)}
              style={typeof entry === 'string' && [style.tag, tagDisabled && style.disabledTag, tagWrapStyle]}
            >
              {typeof entry === 'string' ? (
                <Text style={[style.tagText, tagDisabled && style.disabledTagText, tagTextStyle]}>
                  {entry}
                </Text>
              ) : (
                entry
              )}
            </TouchableOpacity>
          ))}
        </View>
      ) : (
        tip !== undefined && (
          <TouchableOpacity
            aria-label={st('input_help')}
            hitSlop={8}
            style={style.tip}
            onPress={() => SingleAlert({ theme, content: tip, enterText: st('got_it_title') }).subscribe()}
          >
            <View style={style.tipMark}>
              <Text style={style.tipText}>?</Text>
            </View>
          </TouchableOpacity>
        )
      )}
      {!hideFixBar && fixButton(1, Plus, st('input_more'))}
      <FloatingLabel
        text={label}
        isRaised={isFocused || Boolean(value)}
        restingTop={outputRange0 - 1}
        fontSizes={[labelSize0, labelSize1]}
        background={labelBG ?? theme.colorBackground}
        style={[{ color: theme.colorText5 }, labelStyle]}
      />
    </View>
  );
};

/**
 * The input has no border of its own because the box draws it; flex: 1 gives it the room left by
 * the prefix, suffix, tags and buttons.
 */
const styles = createStyles((t) => ({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    borderWidth: 1,
    borderRadius: 5,
    borderColor: t.inputBorderColor,
  },
  input: { flex: 1, height: '100%', borderWidth: 0 },
  prefix: { width: 34, paddingEnd: 4 },
  suffix: { marginEnd: 11, fontSize: 13, color: t.secondary },
  fix: { paddingHorizontal: 8, height: '100%', justifyContent: 'center' },
  tags: { flexDirection: 'row', alignItems: 'center', marginEnd: 8 },
  tag: {
    height: 24,
    marginStart: 4,
    paddingHorizontal: 8,
    borderRadius: 4,
    justifyContent: 'center',
    backgroundColor: t.c_F2F4F7_1,
  },
  disabledTag: { backgroundColor: t.buttonDisabledBackground },
  tagText: { fontSize: 12, fontWeight: Constants.bold, color: t.accent },
  disabledTagText: { color: t.buttonDisabledTextColor },
  tip: { width: 30, alignItems: 'center' },
  tipMark: {
    width: 20,
    height: 20,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.colorBackground8,
  },
  tipText: { fontSize: 12, color: t.colorText },
}));
