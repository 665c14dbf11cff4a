import { useStr } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { changeCard } from '../../changeCard';
import { isManagedBy } from '../../kinds';
import type { Card } from '../../terms';

/** Freezes a card, or lets it pay again: always to the state that its button names. */
export const useStatusSwitch = (card: Card) => {
  const st = useStr();
  const isBusy = useBusy(`card/${card.card_id}`);
  const { card_id, issuer, status } = card;
  const isFrozen = status === 'FROZEN';
  const confirm = () =>
    AlertOb({
      title: st('card_freeze_title'),
      content: st('card_freeze_text'),
      okText: st('card_freeze_yes'),
    });
  const toggle = () =>
    void changeCard(
      'setStatus',
      { card: { card_id, issuer }, status: isFrozen ? 'ACTIVE' : 'FROZEN' },
      {
        confirm: isFrozen ? undefined : confirm,
        tell: tellEnd(st(isFrozen ? 'card_unfrozen_done' : 'card_frozen_done')),
      },
    );
  return {
    isFrozen,
    // What the issuer has blocked is not the user's to open.
    canSwitch: isManagedBy(card) && (isFrozen || status === 'ACTIVE') && !isBusy,
    toggle,
  };
};
