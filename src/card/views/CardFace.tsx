/*
 * Renders a card as a picture whose look follows from its type, its status and whether its details
 * are passed. The type selects the design, unless the card is cancelled, and the status can add an
 * overlay and a label. Without `details`, the number is masked except for its last digits; with
 * them, the full number, expiry and CVV appear and `CardLight` plays. Measures are multiplied by
 * one scale, so a small card is a true reduction of a large one.
 */
import type { LucideIcon } from 'lucide-react-native';
import Ban from 'lucide-react-native/icons/ban';
import Hourglass from 'lucide-react-native/icons/hourglass';
import Lock from 'lucide-react-native/icons/lock';
import Snowflake from 'lucide-react-native/icons/snowflake';
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { kindOf } from '@/card/kinds';
import type { Card, CardDetails, CardStatus } from '@/card/terms';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { CardArt, CardChip, CirclesMark } from './CardArt';
import { cancelledDesign, CARD_SIZE, cardDesigns } from './cardDesigns';
import { CardLight } from './CardLight';

/**
 * `card` asks only for the fields that are drawn, so that an object which isn't a complete `Card`
 * can be shown too.
 */
interface Props {
  /** `share_card_tips`: the owner's note on a shared card, shown next to its name. */
  card: Pick<Card, 'card_type' | 'status' | 'card_info'> & Partial<Pick<Card, 'share_card_tips'>>;
  /**
   * Width in layout points. The height follows from it by the proportions of `CARD_SIZE`, so
   * callers can't set it.
   */
  width: number;
  /** Full card details, shown after the user has requested them. */
  details?: Pick<CardDetails, 'card_number' | 'expiry' | 'cvv'>;
  /** False on the sample card, where a button takes the chip's place. */
  hasChip?: boolean;
}

/** Label, icon and overlay of cards that can't pay. */
const statusDetails: Partial<Record<CardStatus, [name: PlainMessageId, Icon: LucideIcon, overlay: string]>> =
  {
    PENDING: ['card_status_pending', Hourglass, 'rgba(18,19,23,0.35)'],
    FROZEN: ['card_status_frozen', Snowflake, 'rgba(196,222,255,0.38)'],
    BLOCKED: ['card_status_blocked', Lock, 'rgba(18,19,23,0.55)'],
    CANCELLED: ['card_status_cancelled', Ban, 'transparent'],
  };

/** Groups the digits of a card number by four. */
export const groupByFour = (digits: string) => digits.replace(/(\d{4})(?=\d)/g, '$1 ');

/** Picture of a card. All sizes scale with its width. */
export const CardFace = memo(({ card, width, details, hasChip = true }: Props) => {
  // Translates the name of the card and the label of its status.
  const st = useStr();
  const { card_type, status, card_info } = card;
  // Supplies the name, and the issuer that decides between the VISA lettering and the two circles.
  const kind = kindOf(card);
  // A cancelled card loses the design of its type. Its overlay is transparent, so this design
  // alone makes it look different, whereas the other statuses in `statusDetails` tint the usual
  // design.
  const design = status === 'CANCELLED' ? cancelledDesign : cardDesigns[card_type];
  // Sizes below are given for a card as wide as `CARD_SIZE.width`. At half that width, the scale
  // is 0.5: the padding of 18 becomes 9 and the digits shrink from 15 to 7.5. The texts turn off
  // font scaling, as larger system fonts would break these proportions.
  const scale = width / CARD_SIZE.width;
  // Shared by the texts that lie directly on the design. The status label has its own background
  // and stays white.
  const textColor = { color: design.textColor };
  // The empty array covers both a missing status and one without an entry in `statusDetails`. All
  // three values are then undefined, so neither overlay nor label is rendered, and the name of the
  // card can take the label's place.
  const [statusText, Icon, overlay] = (status && statusDetails[status]) ?? [];
  // Always part of the accessible label, but printed on the card only if there is no status label
  // and the type is neither NORMAL nor MASTER.
  const name = st(kind.name);
  // Only the last four digits: `details` contains the full number.
  const digits = card_info.card_number;
  // The order of the children is the order of the layers: the overlay tints the art but not the
  // letters, and the moving light passes over everything. Screen readers get a single label, such
  // as the name, "•••• 1234" and the status, where `filter` drops missing parts; the letters
  // themselves are hidden from them. `groupByFour` adds a space only if another digit follows, so
  // 12345678 becomes "1234 5678" without a space at the end. The line height of the number is the
  // same with and without `details`, although the font size changes.
  return (
    <View
      role="img"
      aria-label={[name, digits && `•••• ${digits}`, statusText && st(statusText)].filter(Boolean).join(', ')}
      style={[
        styles.card,
        {
          width,
          height: CARD_SIZE.height * scale,
          borderRadius: 14 * scale,
          boxShadow: `0 ${8 * scale}px ${18 * scale}px ${-4 * scale}px rgba(18, 19, 23, 0.35)`,
        },
      ]}
    >
      <CardArt design={design} />
      {overlay !== undefined && <View style={[StyleSheet.absoluteFill, { backgroundColor: overlay }]} />}
      <View aria-hidden style={styles.letters}>
        <LeftToRight style={[styles.face, { padding: 18 * scale }]}>
          <View style={styles.row}>
            <Text allowFontScaling={false} style={[styles.brand, textColor, { fontSize: 18 * scale }]}>
              {BuildConfig.getAppShortName()}
            </Text>
            {statusText && Icon ? (
              <View
                style={[styles.statusText, { borderRadius: 12 * scale, padding: 4 * scale, gap: 4 * scale }]}
              >
                <Icon size={12 * scale} color="#FFFFFF" />
                <Text allowFontScaling={false} style={[styles.statusLabel, { fontSize: 11 * scale }]}>
                  {st(statusText)}
                </Text>
              </View>
            ) : (
              // Standard cards have no label.
              card_type !== 'NORMAL' &&
              card_type !== 'MASTER' && (
                <Text allowFontScaling={false} style={[styles.kind, textColor, { fontSize: 11 * scale }]}>
                  {card.share_card_tips ? `${name} · ${card.share_card_tips}` : name}
                </Text>
              )
            )}
          </View>
          {hasChip && <CardChip textColor={design.textColor} size={30 * scale} />}
          <View>
            <View style={styles.numberAndHolder}>
              <Text
                allowFontScaling={false}
                numberOfLines={1}
                style={[
                  styles.number,
                  textColor,
                  { fontSize: (details ? 17 : 15) * scale, lineHeight: 24 * scale, letterSpacing: scale },
                ]}
              >
                {details ? groupByFour(details.card_number) : `••••  ${digits || '••••'}`}
              </Text>
              {details && (
                <Text allowFontScaling={false} style={[styles.small, textColor, { fontSize: 12 * scale }]}>
                  {`${details.expiry}     CVV ${details.cvv}`}
                </Text>
              )}
              <Text
                allowFontScaling={false}
                numberOfLines={1}
                style={[
                  styles.holder,
                  textColor,
                  // The margin leaves space for the logo.
                  { fontSize: 11 * scale, lineHeight: 15 * scale, marginRight: 76 * scale },
                ]}
              >
                {card_info.holder_name.toUpperCase()}
              </Text>
            </View>
            {/* Not in the row above, as a full card number needs its whole width. */}
            <View style={styles.logo}>
              {kind.issuer === 'VISA' ? (
                <Text allowFontScaling={false} style={[styles.visa, textColor, { fontSize: 24 * scale }]}>
                  VISA
                </Text>
              ) : (
                <CirclesMark size={26 * scale} />
              )}
            </View>
          </View>
        </LeftToRight>
      </View>
      {details && <CardLight width={width} />}
    </View>
  );
});

// Set by hand because the component inside `memo` is anonymous. `memo` compares props by identity,
// so a `card` or `details` object that is created anew on each render is drawn again.
CardFace.displayName = 'CardFace';

// Same design in all themes and languages.
const styles = StyleSheet.create({
  card: { overflow: 'hidden', backgroundColor: '#22252E' },
  letters: { flex: 1 },
  face: { flex: 1, justifyContent: 'space-between' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  brand: { fontWeight: '600', letterSpacing: 0.2 },
  kind: { fontWeight: '600', letterSpacing: 0.4, opacity: 0.9 },
  statusText: { flexDirection: 'row', alignItems: 'center', backgroundColor: 'rgba(18,19,23,0.55)' },
  statusLabel: { fontWeight: '600', color: '#FFFFFF', paddingEnd: 4 },
  numberAndHolder: { gap: 2 },
  logo: { position: 'absolute', right: 0, bottom: 0 },
  number: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  small: { fontWeight: '600', letterSpacing: 0.5, opacity: 0.9, fontVariant: ['tabular-nums'] },
  holder: { letterSpacing: 0.8, opacity: 0.75 },
  visa: { fontWeight: '900', fontStyle: 'italic', letterSpacing: -0.5 },
});
