/*
 * Shows the slogan of the invitation above a picture of three tilted cards. Card sizes and offsets
 * are fractions of one width, so the arrangement keeps its proportions on narrow and wide screens.
 * The cards are decoration: they are hidden from screen readers, ignore touches, and carry neither
 * a number nor a name.
 */
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CardType } from '@/card/terms';
import { CardFace } from '@/card/views/CardFace';

/** Overlapping cards, the last one in front. `x` is the offset from the centre, `y` from the top, as fractions of the width. */
const cardPositions: [card_type: CardType, rotation: string, x: number, y: number][] = [
  ['MASTER', '-14deg', -0.1, 0.02],
  ['FAMILY', '-4deg', 0, 0.07],
  ['NORMAL', '7deg', 0.09, 0.14],
];

/** Slogan of the invitation, with a picture of several cards. */
export const InviteHero = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { width: screenWidth } = useWindowDimensions();
  // A screen 390 wide is filled completely; above 440 the picture stops growing and `hero` centres
  // it.
  const width = Math.min(screenWidth, 440);
  // At a width of 400 a card is 248 wide. A centred one starts at (400 - 248) / 2 = 76, and the
  // first one, with an `x` of -0.1, at 36.
  const cardWidth = width * 0.62;
  return (
    <View style={style.hero}>
      <Text style={style.slogan}>{st('card_invite_slogan')}</Text>
      <View aria-hidden pointerEvents="none" style={{ width, height: width * 0.66 }}>
        {cardPositions.map(([card_type, rotate, x, y]) => (
          <View
            key={card_type}
            style={[
              staticStyles.card,
              { top: width * y, start: (width - cardWidth) / 2 + width * x, transform: [{ rotate }] },
            ]}
          >
            <CardFace
              width={cardWidth}
              card={{ card_type, status: 'ACTIVE', card_info: { card_number: '', holder_name: '' } }}
            />
          </View>
        ))}
      </View>
    </View>
  );
};

/**
 * Nothing here depends on the theme, so a plain style sheet is enough. The absolute position lets
 * the cards overlap instead of stacking below each other.
 */
const staticStyles = StyleSheet.create({
  card: { position: 'absolute', boxShadow: '0 12px 32px rgba(0,0,0,0.5)', borderRadius: corner.card },
});

const styles = createStyles((t) => ({
  hero: { alignItems: 'center' },
  slogan: {
    paddingHorizontal: 24,
    paddingTop: 16,
    paddingBottom: 20,
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
}));
