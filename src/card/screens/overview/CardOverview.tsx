import { type ReactNode, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePendingCounts } from '@/card/approvals/pendingCounts';
import { type CardSection, type CardTabKey, canPayAgain, kindOf } from '@/card/kinds';
import { refreshCards } from '@/card/refreshCards';
import { RecentPayments } from '@/card/screens/payments/RecentPayments';
import type { Card } from '@/card/terms';
import { useCardBalance, useCards } from '@/card/useCards';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { pullToRefresh } from '@/component/list/RefreshControl';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { CardCarousel } from './CardCarousel';
import { EWalletBinding } from './EWalletBinding';
import { Interests } from './Interests';
import { NoCard } from './NoCard';
import { PayCardBalance } from './PayCardBalance';
import { QuickEntrance } from './QuickEntrance';
import { StatusNotice } from './StatusNotice';

/** Cards with an unknown status follow the others, cancelled ones are last. */
const statusRank = ({ status }: Card) => {
  if (status === 'CANCELLED') return 2;
  return status ? 0 : 1;
};
/** Keeps the service's order among cards of the same rank. */
const sortByStatus = (cards: readonly Card[]) => cards.toSorted((a, b) => statusRank(a) - statusRank(b));

const Sections = ({ card, isShown }: { card: Card; isShown: boolean }) => {
  // Counts the payments that need the user's approval.
  const { countOf } = usePendingCounts(usePageActive() && isShown);
  const { balance } = useCardBalance(card);
  const sections: Record<CardSection, () => ReactNode> = {
    balance: () => <PayCardBalance card={card} />,
    entrances: () => <QuickEntrance card={card} waiting={countOf(card)} />,
    benefits: () => <Interests card={card} apr={balance?.apr} isShown={isShown} />,
    phoneWallets: () => <EWalletBinding />,
    payments: () => <RecentPayments card={card} />,
  };
  // Blocked and cancelled cards can't be used for payments any more, so they aren't offered for phone wallets.
  return kindOf(card)
    .sections.filter((name) => name !== 'phoneWallets' || canPayAgain(card))
    .map((name) => <View key={name}>{sections[name]()}</View>);
};

const Skeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width, card_height: height } = usePayCardSize();
  return (
    <View role="status" aria-label={st('common_loading')} style={style.skeletonPage}>
      <View style={[style.skeleton, { width, height, borderRadius: 18 }]} />
      <View style={[style.skeleton, { width: 160, height: 32 }]} />
      <View style={[style.skeleton, { width, height: 64 }]} />
    </View>
  );
};

interface Props {
  tab: CardTabKey;
  /** Id of the initially selected card. */
  initialCardId?: string;
  /** This tab is visible. */
  isShown: boolean;
}

/** The user's cards on one tab, and the details of the selected one. */
export const CardOverview = ({ tab, initialCardId, isShown }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // `cards` is undefined until the cards of both issuers have loaded. `loadedCards` contains those of one issuer before.
  const { cards, loadedCards, errors, isLoading, refetch } = useCards();
  // The other tabs have Visa cards: the user's own, family cards and corporate cards.
  const issuer = tab === 'MASTER' ? 'MASTER' : 'VISA';
  const error = errors[issuer];
  const tabCards = useMemo(
    () => sortByStatus(loadedCards.filter((card) => kindOf(card).tab === tab)),
    [loadedCards, tab],
  );
  const [selection, setSelection] = useState<{ initialCardId?: string; card_id?: string }>();
  // A new `initialCardId`, such as from a link, replaces the user's selection.
  const selectedId =
    selection && selection.initialCardId === initialCardId ? selection.card_id : initialCardId;
  const [isRefreshing, setRefreshing] = useState(false);
  const refresh = () => {
    setRefreshing(true);
    return refreshCards().finally(() => setRefreshing(false));
  };
  const { refreshControl, refreshButton } = pullToRefresh({ isRefreshing, onRefresh: () => void refresh() });
  // The user may have cards on this tab that haven't loaded.
  if (!cards && tabCards.length === 0 && (isLoading || error))
    return isLoading ? (
      <Skeleton />
    ) : (
      <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} text={st('card_list_failed')} />
    );
  const index = Math.max(
    0,
    tabCards.findIndex(({ card_id }) => card_id === selectedId),
  );
  const card = tabCards[index];
  return (
    <ScrollView refreshControl={refreshControl} contentContainerStyle={style.content}>
      {refreshButton}
      {Boolean(error) && <StaleNotice error={error} text={st('card_list_stale')} onRetry={refresh} />}
      {card ? (
        <>
          <CardCarousel
            cards={tabCards}
            shown={index}
            onShow={(next) => setSelection({ initialCardId, card_id: tabCards[next]?.card_id })}
            // Cards that aren't issued yet or are cancelled have no details.
            onPress={({ card_id, status }) =>
              status !== 'PENDING' && status !== 'CANCELLED' && navigate('PayCardDetails', { card_id })
            }
          />
          <StatusNotice card={card} />
          <Sections key={card.card_id} card={card} isShown={isShown} />
        </>
      ) : (
        // Only on the tabs for the user's own cards: those for family and corporate cards are hidden without a card.
        <NoCard issuer={issuer} />
      )}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 20, paddingTop: 4, paddingBottom: 32 },
  skeletonPage: { alignItems: 'center', gap: 20, paddingTop: 8 },
  skeleton: { borderRadius: corner.control, backgroundColor: t.fill },
}));
