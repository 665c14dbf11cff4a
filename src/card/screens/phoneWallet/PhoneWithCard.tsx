/*
 * Draws a phone from plain views, with a camera bar, the face of the given card and an NFC symbol
 * below each other.
 */
import Nfc from 'lucide-react-native/icons/nfc';
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';

/**
 * Size of the visible part. The card is 32 narrower, which leaves room for the phone's padding and
 * border on both sides: 2 × (12 + 4), so 212 - 32 = 180.
 */
const size = { width: 212, height: 236 };

/** Illustration: a phone that pays with a card. */
export const PhoneWithCard = ({ card }: { card: Card }) => {
  const style = useStyle(styles);
  return (
    <View style={style.frame}>
      <View style={style.phone}>
        <View style={style.camera} />
        <CardFace card={card} width={size.width - 32} />
        <Nfc size={40} strokeWidth={1.5} color={style.wave.color} />
      </View>
    </View>
  );
};

/**
 * The phone is 236 + 60 = 296 high in a frame of 236, so its lowest 60 are hidden, including the
 * bottom border.
 */
const styles = createStyles((t) => ({
  // Cuts off the lower end of the phone.
  frame: { ...size, overflow: 'hidden' },
  phone: {
    alignItems: 'center',
    gap: 20,
    height: size.height + 60,
    padding: 12,
    borderRadius: 32,
    borderWidth: 4,
    borderColor: t.frame,
    backgroundColor: t.card,
  },
  camera: { width: 56, height: 14, borderRadius: 7, backgroundColor: t.frame },
  wave: { color: t.link },
}));
