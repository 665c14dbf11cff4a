/*
 * Draws a white pill with a plus icon and a text, laid over a picture of a card. It keeps no
 * state: the parent passes the text and the action, and must have the height that `usePayCardSize`
 * gives, as the pill positions itself by that.
 */
import Plus from 'lucide-react-native/icons/plus';
import { StyleSheet, Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  text: string;
  onPress: () => void;
}

/**
 * Shared by the centring, the minimum height and the corner radius. Half of it as radius gives the
 * pill round ends.
 */
const height = 76;

/** Button on the sample card, which users without a card see. */
export const EmptyCard = ({ text, onPress }: Props) => {
  // The pill is positioned absolutely, so its offset is calculated: with a `carousel_height` of
  // 236, `top` is (236 - 76) / 2 = 80. Text that needs more than 76 extends the pill downwards.
  const { carousel_height } = usePayCardSize();
  return (
    <TouchableOpacity onPress={onPress} style={[styles.pill, { top: (carousel_height - height) / 2 }]}>
      <View style={styles.icon}>
        <Plus size={24} color="#FFFFFF" />
      </View>
      <Text maxFontSizeMultiplier={1.4} style={styles.text}>
        {text}
      </Text>
    </TouchableOpacity>
  );
};

// Same colours in both themes, as the button is on a picture of a card.
const styles = StyleSheet.create({
  pill: {
    position: 'absolute',
    alignSelf: 'center',
    minHeight: height,
    maxWidth: '92%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 12,
    paddingStart: 16,
    paddingEnd: 24,
    borderRadius: height / 2,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 8px 24px rgba(18, 19, 23, 0.3)',
  },
  icon: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#292C33',
  },
  text: { flexShrink: 1, ...font.large, fontWeight: '600', color: '#292C33' },
});
