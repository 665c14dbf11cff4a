/*
 * Turns a card's status into a short text and, where the user can act on it, a button beside it.
 * The status picks the text, and a status without one renders nothing. `useStatusSwitch` supplies
 * the unfreeze action and decides whether it is available, while a blocked card leads to support
 * instead.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Card, CardStatus } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useStatusSwitch } from './useStatusSwitch';

/**
 * Statuses left out, such as ACTIVE, show no notice. As the record is partial, the type checker
 * won't ask for a text when a status is added.
 */
const textIds: Partial<Record<CardStatus, PlainMessageId>> = {
  PENDING: 'card_is_pending',
  FROZEN: 'card_is_frozen',
  BLOCKED: 'card_is_blocked',
  CANCELLED: 'card_is_cancelled',
};

/** Explains why a card can't pay, and offers what helps. */
export const StatusNotice = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  // `unfreeze` is also offered if the status is unknown, as the card may be frozen.
  const { isFrozen, canSwitch, unfreeze } = useStatusSwitch(card);
  // ACTIVE gives `undefined` and so no notice, whereas a missing status gets a text of its own.
  const text = card.status ? textIds[card.status] : 'card_state_unknown';
  // Keep this below the hooks, which have to run in the same order on every render.
  if (!text) return null;
  const isBlocked = card.status === 'BLOCKED';
  return (
    <View style={style.notice}>
      <Text style={style.text}>{st(text)}</Text>
      {(isFrozen || !card.status) && canSwitch && (
        <TouchableOpacity hitSlop={12} onPress={unfreeze}>
          <Text style={style.action}>{st('card_unfreeze_now')}</Text>
        </TouchableOpacity>
      )}
      {isBlocked && (
        <TouchableOpacity hitSlop={12} onPress={() => navigate('CustomSupport')}>
          <Text style={style.action}>{st('word_support')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    marginHorizontal: 16,
    paddingHorizontal: 12,
    paddingVertical: 10,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  text: { flex: 1, ...font.label, color: t.accentSub },
  action: { ...font.label, fontWeight: '600', color: t.link },
}));
