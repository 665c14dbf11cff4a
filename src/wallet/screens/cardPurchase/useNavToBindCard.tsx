import { useEffect, useEffectEvent, useRef } from 'react';
import { Text } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { createGoBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { useInterval } from '@/component/hooks/timing';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { queries } from '@/network/query/queries';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import {
  type BankCard,
  cardBind,
  cards,
  getCardAddressStatus,
  ownPlatform,
} from '@/wallet/cardPurchase/cardService';
import { cardName } from './CardChoice';
import { CryptoConfirm } from './notices';
import { showCardError } from './showCardError';

const NameConfirm = ({
  name,
  onCancel,
  onConfirm,
}: {
  name: string;
  onCancel: () => void;
  onConfirm: () => void;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <SheetContentWrap
      title={st('quick_buy_crypto_own_card')}
      content={
        <>
          <Text style={style.text}>{st('quick_buy_crypto_own_card_text')}</Text>
          <Text style={style.name}>{name}</Text>
        </>
      }
      cancelButton={st('button_cancel')}
      onCancel={onCancel}
      confirmButton={st('word_continue')}
      onConfirm={onConfirm}
    />
  );
};

/** Asks whether the name on the card is the user's own. */
export const useBindCardNameConfirm = () => (name: string, onConfirm: () => void) =>
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <NameConfirm name={name} onCancel={close} onConfirm={answerWith(onConfirm)} />
  ));

export const useBindCardErrorConfirm = () => {
  const st = useStr();
  return () =>
    showDialog(presentInSheet(), ({ close }) => (
      <CryptoConfirm title={st('express_reminder')} onConfirm={close}>
        {st('quick_buy_crypto_bind_card_error_name')}
      </CryptoConfirm>
    ));
};

/** Texts by the status of a new card. `init`: still being checked. `unbind`: rejected. */
const outcomes: Partial<Record<BankCard['status'], [title: PlainMessageId, text?: PlainMessageId]>> = {
  init: ['quick_buy_crypto_bind_waits'],
  bind: ['quick_buy_crypto_bind_done'],
  unbind: ['quick_buy_crypto_bind_failed', 'quick_buy_crypto_bind_failed_text'],
};

/** Shows whether a new card was accepted. */
export const useQuickBuyCryptoCardBindStatusSheet = () => {
  const st = useStr();
  return (card: BankCard) => {
    const [title, text] = outcomes[card.status] ?? [];
    if (!title) return;
    showDialog(presentInSheet(), ({ close }) => (
      <CryptoConfirm title={st(title)} onConfirm={close}>
        {text ? `${cardName(card)}\n${st(text)}` : cardName(card)}
      </CryptoConfirm>
    ));
  };
};

/** Returns the card that was added since `knownCards` was loaded. */
const findNewCard = async (knownCards: readonly BankCard[]) => {
  const currentCards = await queries.fetch({ ...cards, staleTime: 0 }).catch(() => knownCards);
  return currentCards.find(({ id }) => knownCards.every((card) => card.id !== id));
};

/**
 * Returns a function that adds a card. It asks the user to confirm the name on the card, and opens the page of the card service, so
 * that the app never gets the card's number. Once a new card appears, that page is closed. The app then shows whether the card was
 * accepted, and calls `onBound` if it was.
 */
export const useNavToBindCard = (onBound: (card: BankCard) => void) => {
  const st = useStr();
  const confirmName = useBindCardNameConfirm();
  const showNameError = useBindCardErrorConfirm();
  const showOutcome = useQuickBuyCryptoCardBindStatusSheet();
  /** The cards from before the card service was opened. Undefined if the user isn't adding one. */
  const cardsBefore = useRef<BankCard[]>(undefined);

  const isFocused = usePageFocused();
  const reportNewCard = useEffectEvent(async () => {
    const knownCards = cardsBefore.current;
    cardsBefore.current = undefined;
    if (!knownCards) return;
    const newCard = await findNewCard(knownCards);
    if (!newCard) return;
    showOutcome(newCard);
    if (newCard.status === 'bind') onBound(newCard);
  });
  useEffect(() => {
    if (isFocused) void reportNewCard();
  }, [isFocused]);
  // The card service has no link back to the app, so its page is closed once a new card appears.
  const closeServiceOnceAdded = async () => {
    const isServiceOpen = navigationContainerRef.getCurrentRoute()?.name === 'webview';
    if (!cardsBefore.current || !isServiceOpen) return;
    // Does nothing if the user closes the page during the request.
    const leave = createGoBack();
    if (await findNewCard(cardsBefore.current)) leave();
  };
  useInterval(() => void closeServiceOnceAdded(), isFocused ? undefined : 3000);

  const open = async (name: string) => {
    ProgressHud.show();
    try {
      // The list from before identifies the new card.
      const knownCards = queries.read(cards) ?? (await queries.fetch(cards));
      const url = await lastValueFrom(cardBind(ownPlatform, name));
      if (!url) throw new Error(st('list_load_failed_empty'));
      cardsBefore.current = knownCards;
      navigate('webview', { url, title: st('quick_buy_crypto_add_card') });
    } catch (error) {
      // The name on the card isn't the user's.
      if (errorCodeOf(error) === '511003') showNameError();
      else showCardError(error);
    } finally {
      ProgressHud.dismiss();
    }
  };
  return async () => {
    try {
      const { status, firstname = '', lastname = '' } = await lastValueFrom(getCardAddressStatus());
      const name = `${firstname} ${lastname}`.trim();
      if (status && name) confirmName(name, () => void open(name));
      // The user has to enter name and address first, and then starts again.
      else navigate('FiatAddressPage', { owner: 'card' });
    } catch (error) {
      showCardError(error);
    }
  };
};

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
  name: { marginTop: 16, ...font.title, fontWeight: '600', color: t.accent },
}));
