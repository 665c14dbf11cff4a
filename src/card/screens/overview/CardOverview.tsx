import { type ReactNode, useMemo, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { usePendingCounts } from '@/card/approvals/pendingCounts';
import { type CardSection, type CardTabKey, kindOf } from '@/card/kinds';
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

const placeOf = ({ status }: Card) => (status === 'CANCELLED' ? 2 : status ? 0 : 1);
/** Cards that can still pay first, and then those of which nobody knows; else the newest, as the service lists them. */
const inOrder = (cards: readonly Card[]) => cards.toSorted((one, other) => placeOf(one) - placeOf(other));

const Sections = ({ card, isShown }: { card: Card; isShown: boolean }) => {
  const { countOf } = usePendingCounts(usePageActive() && isShown);
  const { balance } = useCardBalance(card);
  const sections: Record<CardSection, () => ReactNode> = {
    balance: () => <PayCardBalance card={card} />,
    entrances: () => <QuickEntrance card={card} waiting={countOf(card)} />,
    benefits: () => <Interests card={card} apr={balance?.apr} />,
    phoneWallets: () => <EWalletBinding />,
    payments: () => <RecentPayments card={card} />,
  };
  return kindOf(card).sections.map((name) => <View key={name}>{sections[name]()}</View>);
};

const Skeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width, card_height: height } = usePayCardSize();
  return (
    <View role="status" aria-label={st('common_loading')} style={style.ghostPage}>
      <View style={[style.skeleton, { width, height, borderRadius: 18 }]} />
      <View style={[style.skeleton, { width: 160, height: 32 }]} />
      <View style={[style.skeleton, { width, height: 64 }]} />
    </View>
  );
};

interface Props {
  tab: CardTabKey;
  /** The card to begin with. */
  wanted?: string;
  /** It is the page of the tab that can be seen. */
  isShown: boolean;
}

/** The user's cards of one kind: the one in front, and all that belongs to it. */
export const CardOverview = ({ tab, wanted, isShown }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { cards, known, error, isLoading, refetch } = useCards();
  const own = useMemo(() => inOrder(known.filter((card) => kindOf(card).tab === tab)), [known, tab]);
  const [chosen, setChosen] = useState<{ wanted?: string; card_id?: string }>();
  // A card that somebody else asks for takes the place of the one that was in front.
  const front = chosen && chosen.wanted === wanted ? chosen.card_id : wanted;
  const [isRefreshing, setRefreshing] = useState(false);
  const refresh = () => {
    setRefreshing(true);
    return refreshCards().finally(() => setRefreshing(false));
  };
  const { refreshControl, refreshButton } = pullToRefresh({ isRefreshing, onRefresh: () => void refresh() });
  if (!cards && own.length === 0)
    return isLoading ? (
      <Skeleton />
    ) : (
      <PageLoadingOrError isLoading={false} error={error} onRetry={refetch} text={st('card_list_failed')} />
    );
  const place = Math.max(
    0,
    own.findIndex(({ card_id }) => card_id === front),
  );
  const card = own[place];
  return (
    <ScrollView refreshControl={refreshControl} contentContainerStyle={style.content}>
      {refreshButton}
      {Boolean(error) && <StaleNotice error={error} text={st('card_list_stale')} onRetry={refresh} />}
      {card ? (
        <>
          <CardCarousel
            cards={own}
            shown={place}
            onShow={(next) => setChosen({ wanted, card_id: own[next]?.card_id })}
            onPress={({ card_id, status }) =>
              status !== 'PENDING' && status !== 'CANCELLED' && navigate('PayCardDetails', { card_id })
            }
          />
          <StatusNotice card={card} />
          <Sections key={card.card_id} card={card} isShown={isShown} />
        </>
      ) : (
        <NoCard issuer={tab === 'MASTER' ? 'MASTER' : 'VISA'} />
      )}
    </ScrollView>
  );
};

const styles = createStyles((t) => ({
  content: { gap: 20, paddingTop: 4, paddingBottom: 32 },
  ghostPage: { alignItems: 'center', gap: 20, paddingTop: 8 },
  skeleton: { borderRadius: corner.control, backgroundColor: t.fill },
}));
