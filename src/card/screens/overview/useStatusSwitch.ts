import { useStr } from '@/base/texts/translate';
import { changeCard } from '@/card/changeCard';
import { canManageCard } from '@/card/kinds';
import { nameOfCard } from '@/card/nameOfCard';
import type { Card } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';

/** Freezes a card, or lets it pay again: always to the state that its button names. */
export const useStatusSwitch = (card: Card) => {
  const st = useStr();
  const isBusy = useBusy(`card/${card.card_id}/status`);
  const { card_id, issuer, status } = card;
  const isFrozen = status === 'FROZEN';
  const freeze = (content = st('card_freeze_text')) =>
    void changeCard(
      'setStatus',
      { card: { card_id, issuer }, status: 'FROZEN' },
      {
        confirm: () =>
          AlertOb({
            title: st('card_freeze_title'),
            content: `${nameOfCard(card, st)}\n\n${content}`,
            okText: st('card_freeze_yes'),
          }),
        tell: (end) => {
          // No history tells of it, and twice does no harm.
          if (end.end === 'unknown') freeze(st('card_freeze_unsure'));
          else reportOutcome(st('card_frozen_done'))(end);
        },
      },
    );
  const unfreeze = () =>
    void changeCard(
      'setStatus',
      { card: { card_id, issuer }, status: 'ACTIVE' },
      { tell: reportOutcome(st('card_unfrozen_done')) },
    );
  return {
    isFrozen,
    // What the issuer has blocked is not the user's to open. A stolen card is stopped, whether its state is told or not.
    canSwitch: canManageCard(card) && status !== 'BLOCKED' && status !== 'PENDING' && !isBusy,
    toggle: () => (isFrozen ? unfreeze() : freeze()),
    /** For a card that may be frozen. */
    unfreeze,
  };
};
