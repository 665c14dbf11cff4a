/*
 * Lists the saved cards of the user, who can select, add or remove them here. Selecting and adding
 * both end in `choose` from `useCardChoice`, the hook that the payment page uses as well. Removing
 * goes through `change`, which asks the user before it sends the request, and the list is then
 * loaded again.
 */
import { of } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { $st, useStr } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { AlertOb } from '@/component/alert/AlertOb';
import { VButton, VButtonType } from '@/component/button/VButton';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { queries } from '@/network/query/queries';
import { type BankCard, cards, deleteCard } from '@/wallet/cardPurchase/cardService';
import { forSignedIn } from '@/wallet/screens/fiat/forSignedIn';
import { LoadingOrError } from '@/wallet/screens/fiat/LoadingOrError';
import { CardChoice, cardName } from './CardChoice';
import { useCardChoice } from './useCardChoice';
import { useNavToBindCard } from './useNavToBindCard';

/**
 * The lock key contains the card's id, so removing one card doesn't lock the others.
 */
const remove = async (card: BankCard) => {
  await change({
    lockKey: `card/${card.id}`,
    kind: 'wallet.forgetCard',
    choice: { id: card.id },
    precondition: noPrecondition('removes the card that the user chose'),
    steps: async ({ id }, tools) => {
      // Must be awaited before `send`, so that the request leaves only after the user has
      // confirmed.
      await tools.askUser(
        AlertOb({
          title: $st('quick_buy_crypto_delete_title', { card: cardName(card) }),
          okText: $st('delete'),
        }),
      );
      return tools.send(
        () => deleteCard(id),
        // There is nothing to search for after a lost response: the cards are reloaded below.
        () => of(undefined),
      );
    },
  });
  // Has to follow `change`, as a list that is loaded earlier could still contain the removed card.
  void queries.refresh(cards.key);
};

/** The selected card is the one that the next purchase uses. */
const ManageCards = () => {
  const st = useStr();
  const { list, error, refetch, selectedCard, choose } = useCardChoice();
  const bind = useNavToBindCard(({ id }) => choose(id));
  // A missing list, an empty one and a filled one exclude each other. The button in the footer
  // depends on none of them, so a card can be added even if the list has failed to load.
  return (
    <AccountFormPage
      title={st('quick_buy_crypto_cards')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('quick_buy_crypto_add_card')}
          onPress={() => void bind()}
        />
      }
    >
      {!list && <LoadingOrError error={error} onRetry={refetch} />}
      {list?.length === 0 && (
        <EmptyComponent drawing="card" text={st('quick_buy_crypto_no_cards')} style={{ paddingTop: 64 }} />
      )}
      {list && list.length > 0 && (
        <CardChoice
          cards={list}
          selectedId={selectedCard?.id}
          onSelect={choose}
          onDelete={(card) => void remove(card)}
        />
      )}
    </AccountFormPage>
  );
};

export default forSignedIn('quick_buy_crypto_cards', ManageCards);
