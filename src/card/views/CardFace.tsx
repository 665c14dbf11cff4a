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
import { CardLight } from './CardLight';
import { cancelledLook, CARD_SIZE, cardLooks } from './cardLooks';

interface Props {
  card: Pick<Card, 'card_type' | 'status' | 'card_info'> & Partial<Pick<Card, 'share_card_tips'>>;
  width: number;
  /** Printed in full, where the user has asked for it. */
  details?: Pick<CardDetails, 'card_number' | 'expiry' | 'cvv'>;
}

/** How a card that can't pay differs from one that can. */
const states: Partial<Record<CardStatus, [name: PlainMessageId, Icon: LucideIcon, veil: string]>> = {
  PENDING: ['card_status_pending', Hourglass, 'rgba(18,19,23,0.35)'],
  FROZEN: ['card_status_frozen', Snowflake, 'rgba(196,222,255,0.38)'],
  BLOCKED: ['card_status_blocked', Lock, 'rgba(18,19,23,0.55)'],
  CANCELLED: ['card_status_cancelled', Ban, 'transparent'],
};

/** A number as it is printed on cards. */
export const inFours = (digits: string) => digits.replace(/(\d{4})(?=\d)/g, '$1 ');

/** The card itself, as it lies in the hand. Its letters grow with it. */
export const CardFace = memo(({ card, width, details }: Props) => {
  const st = useStr();
  const { card_type, status, card_info } = card;
  const kind = kindOf(card);
  const look = status === 'CANCELLED' ? cancelledLook : cardLooks[card_type];
  const unit = width / CARD_SIZE.width;
  const ink = { color: look.ink };
  const [state, Icon, veil] = (status && states[status]) ?? [];
  const name = st(kind.name);
  const digits = card_info.card_number;
  return (
    <View
      role="img"
      aria-label={[name, digits && `•••• ${digits}`, state && st(state)].filter(Boolean).join(', ')}
      style={[
        own.card,
        {
          width,
          height: CARD_SIZE.height * unit,
          borderRadius: 14 * unit,
          boxShadow: `0 ${8 * unit}px ${18 * unit}px ${-4 * unit}px rgba(18, 19, 23, 0.35)`,
        },
      ]}
    >
      <CardArt look={look} />
      {veil !== undefined && <View style={[StyleSheet.absoluteFill, { backgroundColor: veil }]} />}
      <View aria-hidden style={own.letters}>
        <LeftToRight style={[own.face, { padding: 18 * unit }]}>
          <View style={own.row}>
            <Text allowFontScaling={false} style={[own.brand, ink, { fontSize: 18 * unit }]}>
              {BuildConfig.getAppShortName()}
            </Text>
            {state && Icon ? (
              <View style={[own.state, { borderRadius: 12 * unit, padding: 4 * unit, gap: 4 * unit }]}>
                <Icon size={12 * unit} color="#FFFFFF" />
                <Text allowFontScaling={false} style={[own.stateName, { fontSize: 11 * unit }]}>
                  {st(state)}
                </Text>
              </View>
            ) : (
              card_type !== 'NORMAL' &&
              card_type !== 'MASTER' && (
                <Text allowFontScaling={false} style={[own.kind, ink, { fontSize: 11 * unit }]}>
                  {card.share_card_tips ? `${name} · ${card.share_card_tips}` : name}
                </Text>
              )
            )}
          </View>
          <CardChip ink={look.ink} size={30 * unit} />
          <View>
            <View style={own.person}>
              <Text
                allowFontScaling={false}
                numberOfLines={1}
                style={[
                  own.number,
                  ink,
                  { fontSize: (details ? 17 : 15) * unit, lineHeight: 24 * unit, letterSpacing: unit },
                ]}
              >
                {details ? inFours(details.card_number) : `••••  ${digits || '••••'}`}
              </Text>
              {details && (
                <Text allowFontScaling={false} style={[own.small, ink, { fontSize: 12 * unit }]}>
                  {`${details.expiry}     CVV ${details.cvv}`}
                </Text>
              )}
              <Text
                allowFontScaling={false}
                numberOfLines={1}
                style={[
                  own.holder,
                  ink,
                  { fontSize: 11 * unit, lineHeight: 15 * unit, marginRight: 76 * unit },
                ]}
              >
                {card_info.holder_name.toUpperCase()}
              </Text>
            </View>
            {/* A whole number needs the line above it to the end. */}
            <View style={own.mark}>
              {kind.issuer === 'VISA' ? (
                <Text allowFontScaling={false} style={[own.visa, ink, { fontSize: 24 * unit }]}>
                  VISA
                </Text>
              ) : (
                <CirclesMark size={26 * unit} />
              )}
            </View>
          </View>
        </LeftToRight>
      </View>
      {details && <CardLight width={width} />}
    </View>
  );
});

CardFace.displayName = 'CardFace';

// The same in all themes and languages: it is plastic.
const own = StyleSheet.create({
  card: { overflow: 'hidden', backgroundColor: '#22252E' },
  letters: { flex: 1 },
  face: { flex: 1, justifyContent: 'space-between' },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  brand: { fontWeight: '600', letterSpacing: 0.2 },
  kind: { fontWeight: '600', letterSpacing: 0.4, opacity: 0.9 },
  state: { flexDirection: 'row', alignItems: 'center', backgroundColor: 'rgba(18,19,23,0.55)' },
  stateName: { fontWeight: '600', color: '#FFFFFF', paddingEnd: 4 },
  person: { gap: 2 },
  mark: { position: 'absolute', right: 0, bottom: 0 },
  number: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  small: { fontWeight: '600', letterSpacing: 0.5, opacity: 0.9, fontVariant: ['tabular-nums'] },
  holder: { letterSpacing: 0.8, opacity: 0.75 },
  visa: { fontWeight: '900', fontStyle: 'italic', letterSpacing: -0.5 },
});
