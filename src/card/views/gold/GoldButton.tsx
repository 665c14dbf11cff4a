/*
 * Builds a button that is either filled with a gradient or wrapped in an animated gradient border.
 * Both variants share the same touchable element and differ in background, text colour and the
 * place where the disabled style is applied.
 */
import { StyleSheet, Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { GradientFill } from '@/component/drawing/GradientFill';
import { gold } from './gold';
import { GradientStreamingBorder } from './GradientStreamingBorder';

interface Props {
  title: string;
  onPress: () => void;
  /** Shows a gold border instead of a gold background. */
  isOutlined?: boolean;
  isDisabled?: boolean;
}

/** Main button of pages in dark and gold. */
export const GoldButton = ({ title, onPress, isOutlined = false, isDisabled = false }: Props) => {
  const button = (
    <TouchableOpacity
      disabled={isDisabled}
      onPress={onPress}
      style={[styles.button, isOutlined ? styles.outlined : isDisabled && styles.disabled]}
    >
      {!isOutlined && (
        <View style={StyleSheet.absoluteFill}>
          <GradientFill colors={['#FFDFA6', '#E8B14E']} end={[1, 0]} />
        </View>
      )}
      <Text style={[styles.text, isOutlined && { color: gold.title }]}>{title}</Text>
    </TouchableOpacity>
  );
  // When outlined, the wrapper gets the disabled opacity, so that the border fades together with
  // the button. Setting it on both would multiply it: 0.45 × 0.45 is about 0.2.
  if (!isOutlined) return button;
  return (
    <GradientStreamingBorder
      colors={['#FFDAB5', '#7F6C58', '#D6BCA2', '#94775B']}
      borderRadius={24}
      style={isDisabled && styles.disabled}
    >
      {button}
    </GradientStreamingBorder>
  );
};

/**
 * The radius of 23 is half the minimum height, which gives round ends. The border's radius of 24
 * is 1 more, for its default width of 1.
 */
const styles = StyleSheet.create({
  button: {
    minHeight: 46,
    paddingHorizontal: 16,
    borderRadius: 23,
    overflow: 'hidden',
    alignItems: 'center',
    justifyContent: 'center',
  },
  outlined: { backgroundColor: gold.box },
  disabled: { opacity: 0.45 },
  text: { ...font.large, fontWeight: '600', textAlign: 'center', color: gold.onButton },
});
