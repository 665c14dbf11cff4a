import { useStr } from '@/base/texts/translate';
import { cardDisplayName } from '@/card/cardDisplayName';
import { changeCard } from '@/card/changeCard';
import { canManageCard } from '@/card/kinds';
import type { Card } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';

/** Freezes or unfreezes a card. Requests contain the new status, so that sending one twice does no harm. */
export const useStatusSwitch = (card: Card) => {
  const st = useStr();
  // The lock key of `setStatus`.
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
            content: `${cardDisplayName(card, st)}\n\n${content}`,
            okText: st('card_freeze_yes'),
          }),
        onOutcome: (outcome) => {
          // Neither a response nor the card's record confirms it. Freezing twice does no harm: offer to repeat it.
          if (outcome.status === 'unknown') freeze(st('card_freeze_unsure'));
          else reportOutcome(st('card_frozen_done'))(outcome);
        },
      },
    );
  const unfreeze = () =>
    void changeCard(
      'setStatus',
      { card: { card_id, issuer }, status: 'ACTIVE' },
      { onOutcome: reportOutcome(st('card_unfrozen_done')) },
    );
  return {
    isFrozen,
    // Users can't unfreeze a card that the issuer has blocked, nor freeze one that is still being issued ("PENDING"). A card with
    // an unknown status can be frozen, as it may be stolen.
    canSwitch: canManageCard(card) && status !== 'BLOCKED' && status !== 'PENDING' && !isBusy,
    toggle: () => (isFrozen ? unfreeze() : freeze()),
    /** For cards with an unknown status, which may be frozen. */
    unfreeze,
  };
};
