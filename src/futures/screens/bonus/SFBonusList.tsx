/*
 * Shows the bonuses for one-click positions as ticket cards, each with the action that its state
 * permits. `Bonuses` takes its list from the route parameter `bonusInfo` or else from a query, and
 * passes each entry to a `BonusItem`. The route parameter `isCopy`, here called `isOpenedByForm`,
 * has two effects: it limits the queried list to usable bonuses and turns "use" into a return to
 * the previous page. The header links to the record page.
 */
import Clock from 'lucide-react-native/icons/clock';
import { useEffect } from 'react';
import { ScrollView, Text } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/navigationParts';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { FullScreenLoading } from '@/component/loading/LoadingView';
import { toastError } from '@/component/toast/toast';
import { useCountdown } from '@/futures/trialFund/useCountdown';
import { type Bonus, isBonusUsable, useAllBonusList } from '@/rewards/bonuses/bonuses';
import { familyOf } from '@/rewards/bonuses/families';
import { BonusStatus } from '@/rewards/bonuses/terms';
import { showClaimSheet } from '@/rewards/views/bonusSheets';
import { TicketCard } from '@/rewards/views/TicketCard';

interface ItemProps {
  item: Bonus;
  /** The list was opened from a form that can be paid with a bonus, and "use" returns there. At present, no form does so. */
  isOpenedByForm: boolean;
}

/**
 * A falsy `timeLeft` leaves the card without a note, so no empty "time left" text appears.
 */
const BonusItem = ({ item, isOpenedByForm }: ItemProps) => {
  const st = useStr();
  const num = useNum();
  const { bonus_id, bonus_amount, bonus_coin, bonus_copywriting, expire_time, status } = item;
  const timeLeft = useCountdown(expire_time);
  const claim = () => showClaimSheet({ bonus_id, orgRouteInfo: { routeName: 'SFBonusListPage' } });
  const use = isOpenedByForm ? goBack : () => familyOf(item).use(item);
  // The order of the checks matters: `un_use` is only tested for bonuses that `isBonusUsable` has
  // turned down, so such a card gets no button. All other states that aren't usable offer to
  // claim.
  const button = () => {
    if (isBonusUsable(item)) return { text: st('bonus_use'), onPress: use };
    // Collected, but in a coin that can't pay for a position.
    return status === BonusStatus.un_use ? undefined : { text: st('bonus_collect_short'), onPress: claim };
  };
  return (
    <TicketCard
      amount={num(bonus_amount, { precision: 2, of: bonus_coin })}
      coin={bonus_coin}
      title={bonus_copywriting}
      note={timeLeft && st('bonus_time_left', { time: timeLeft })}
      button={button()}
    />
  );
};

const Bonuses = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();
  // `bonusInfo`: the bonuses to show. Default: all of the user's that are for one-click positions and haven't expired.
  const { bonusInfo, isCopy: isOpenedByForm = false } = useParams('SFBonusListPage') ?? {};
  // The query is asked for only while the page is active and no list was passed. A passed list is
  // shown as it is, without the filter for usable bonuses.
  const loaded = useAllBonusList(isActive && !bonusInfo);
  // Bonuses that must be claimed first can't pay for the form that opened this page.
  const bonuses =
    bonusInfo ?? loaded.futures_lite?.filter((bonus) => !isOpenedByForm || isBonusUsable(bonus));
  // Runs when the error changes, not on each render, so one failure gives one toast. It also
  // reports a failure while a list is already on screen.
  useEffect(() => {
    if (loaded.error) toastError(loaded.error);
  }, [loaded.error]);
  // Without a list, the page is either loading or has failed. If there is a list, an error doesn't
  // replace it.
  if (!bonuses && !loaded.error) return <FullScreenLoading />;
  if (!bonuses) return <InlineRetry error={loaded.error} onRetry={loaded.refetch} style={style.empty} />;
  // An empty array is truthy, so it passes both checks above and needs its own case.
  if (!bonuses.length)
    return <EmptyComponent drawing="coupon" text={st('sf_bonus_list_empty')} style={style.empty} />;
  return (
    <ScrollView contentContainerStyle={style.list}>
      <Text style={style.caption}>{st('sf_bonus_list_title')}</Text>
      {bonuses.map((item) => (
        <BonusItem key={item.bonus_id} item={item} isOpenedByForm={isOpenedByForm} />
      ))}
    </ScrollView>
  );
};

/** Bonuses that can pay for one-click positions. */
export default function SFBonusList() {
  // The query sits in `Bonuses`, so it starts only when `SignedInPage` renders its children.
  const st = useStr();
  const { accent } = useTheme();
  return (
    <SignedInPage
      title={st('sf_bonus_title')}
      right={
        <NavigationRight
          icon={<Clock size={20} color={accent} />}
          label={st('sf_bonus_records')}
          onPress={() => navigate('SFBonusRecordPage')}
        />
      }
    >
      <Bonuses />
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  list: { padding: 16, gap: 12 },
  caption: { ...font.label, color: t.secondary },
  empty: { paddingTop: 48, paddingHorizontal: 24 },
}));
