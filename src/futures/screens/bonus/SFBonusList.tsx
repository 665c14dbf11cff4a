import Clock from 'lucide-react-native/icons/clock';
import { useEffect } from 'react';
import { ScrollView, Text } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { goBack, navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { NavigationRight } from '@/component/header/NavigationParts';
import { toastError } from '@/component/toast/toast';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';
import { defaultFutureSymbol } from '@/market/selection/defaultSymbols';
import { openWithFunding } from '../../open/openWithFunding';
import { useCountdown } from '../../trialFund/useCountdown';
import { type Bonus, useBonusesFor } from '../../trialFund/bonuses';
import { TicketCard } from './TicketCard';

/** Opens the form for one-click positions, to be paid with the bonus. */
const openWith = ({ bonus_id, bonus_amount }: Bonus) =>
  openWithFunding({ source: 'bonus', id: bonus_id, amount: bonus_amount }, defaultFutureSymbol.symbol);

interface ItemProps {
  item: Bonus;
  /** It is looked at from a form that it can pay for. */
  isCopy: boolean;
}

const BonusItem = ({ item, isCopy }: ItemProps) => {
  const { $st, $num } = useTranslators();
  const { bonus_amount, bonus_coin, bonus_copywriting, expire_time } = item;
  const left = useCountdown(expire_time);
  return (
    <TicketCard
      amount={$num(bonus_amount, { precision: 2 })}
      coin={bonus_coin}
      title={bonus_copywriting}
      note={left && $st('bonus_time_left', { time: left })}
      button={{ text: $st('bonus_use'), onPress: isCopy ? goBack : () => void openWith(item) }}
    />
  );
};

const Bonuses = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const { bonusInfo, isCopy = false } = useParams('SFBonusListPage') ?? {};
  const own = useBonusesFor('futures_lite', isActive && !bonusInfo);
  const bonuses = bonusInfo ?? own.bonuses;
  useEffect(() => {
    if (own.error) toastError(own.error);
  }, [own.error]);
  if (!bonuses && !own.error) return <FullScreenLoading />;
  if (!bonuses)
    return (
      <EmptyComponent
        text={st('list_load_failed_empty')}
        buttonText={st('common_try_again')}
        onPress={() => void own.refetch()}
        style={style.empty}
      />
    );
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
  caption: { fontSize: 12, lineHeight: 16, color: t.secondary },
  empty: { paddingTop: 48, paddingHorizontal: 24 },
}));
