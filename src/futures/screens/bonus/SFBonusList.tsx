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
  /** It is looked at from a form that it can pay for. */
  isCopy: boolean;
}

const BonusItem = ({ item, isCopy }: ItemProps) => {
  const st = useStr();
  const num = useNum();
  const { bonus_id, status, bonus_amount, bonus_coin, bonus_copywriting, expire_time } = item;
  const left = useCountdown(expire_time);
  const claim = () => showClaimSheet({ bonus_id, orgRouteInfo: { routeName: 'SFBonusListPage' } });
  const isWaiting = status === BonusStatus.un_collect;
  const use = isCopy ? goBack : () => familyOf(item).use(item);
  return (
    <TicketCard
      amount={num(bonus_amount, { precision: 2, of: bonus_coin })}
      coin={bonus_coin}
      title={bonus_copywriting}
      note={left && st('bonus_time_left', { time: left })}
      button={
        isWaiting
          ? { text: st('bonus_collect_short'), onPress: claim }
          : { text: st('bonus_use'), onPress: use }
      }
    />
  );
};

const Bonuses = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const { bonusInfo, isCopy = false } = useParams('SFBonusListPage') ?? {};
  const own = useAllBonusList(isActive && !bonusInfo);
  // What has to be collected first can't pay for the form that waits behind this page.
  const bonuses = bonusInfo ?? own.futures_lite?.filter((bonus) => !isCopy || isBonusUsable(bonus));
  useEffect(() => {
    if (own.error) toastError(own.error);
  }, [own.error]);
  if (!bonuses && !own.error) return <FullScreenLoading />;
  if (!bonuses) return <InlineRetry error={own.error} onRetry={own.refetch} style={style.empty} />;
  if (!bonuses.length)
    return <EmptyComponent drawing="coupon" text={st('sf_bonus_list_empty')} style={style.empty} />;
  return (
    <ScrollView contentContainerStyle={style.list}>
      <Text style={style.caption}>{st('sf_bonus_list_title')}</Text>
      {bonuses.map((item) => (
        <BonusItem key={item.bonus_id} item={item} isCopy={isCopy} />
      ))}
    </ScrollView>
  );
};

/** The bonuses with which one-click positions can be opened. */
export default function SFBonusList() {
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
