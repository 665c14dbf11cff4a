/*
 * Builds the trial fund screen from three server queries (balance, coupons, records) plus the
 * status of an application. The queries live in `TrialMoney`, which mounts once `SignedInPage` and
 * `WithFuturesAccount` render it, and the cards get single rows as props. Changes leave through
 * `applyForTrialMoney` and the function from `useRedeem`; buttons learn that one is running from
 * lock keys, not from props. When a pending application is paid out, `Application` calls
 * `refreshTrialMoney`. Tapping a fund opens `TrialUsedDetailPage` with the record's `request_id`.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useKycData } from '@/account/kyc/kycSlice';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton } from '@/component/button/VButton';
import { PagedRows } from '@/component/list/PagedRows';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { WithFuturesAccount } from '@/futures/screens/account/WithFuturesAccount';
import { isRedeemable, trialCoupons } from '@/futures/trialFund/coupons';
import { useFuturesTrialBalance } from '@/futures/trialFund/trialBalance';
import {
  applicationLockKey,
  applyForTrialMoney,
  couponLockKey,
  refreshTrialMoney,
  trialApplication,
} from '@/futures/trialFund/trialChanges';
import type { RewardCoupon, TrialRecord } from '@/futures/trialFund/TrialFundAPI';
import { useTrialRecord } from '@/futures/trialFund/trialRecords';
import { calculateRequiredAmount, checkKycLevel } from '@/futures/trialFund/trialRules';
import { useCountdown } from '@/futures/trialFund/useCountdown';
import { useQuery } from '@/network/query/useQuery';
import { TicketCard } from '@/rewards/views/TicketCard';
import { useRedeem } from './useRedeem';

/** Application for a trial fund without a coupon, and its progress. */
const Application = () => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(applicationLockKey);
  // The interval is worked out from the last answer: 3000 after 'APPLYING', none after other
  // statuses or before the first answer. Polling therefore ends by itself once the application is
  // decided.
  const { data: status } = useQuery({
    ...trialApplication,
    refetchInterval: (last) => (last === 'APPLYING' ? 3000 : undefined),
  });
  // A ref and not state, because a change of it must not cause another render. It holds whether
  // the status before the current one was 'APPLYING'.
  const wasWaiting = useRef(false);
  // Reacts to the step from 'APPLYING' to 'PAID', not to 'PAID' as such. If the page opens on
  // 'PAID', the ref is still false and nothing is refreshed. With 'APPLYING' first, that run
  // stores true, and the run for 'PAID' refreshes and then stores false.
  useEffect(() => {
    // The fund was paid out while the page was open.
    if (wasWaiting.current && status === 'PAID') refreshTrialMoney();
    // Has to follow the check above: written first, it would replace the previous status with the
    // current one, and the check could not succeed.
    wasWaiting.current = status === 'APPLYING';
  }, [status]);
  if (status === 'APPLICABLE')
    return (
      <VButton
        text={st('trial_apply')}
        loading={isBusy}
        onPress={() => void applyForTrialMoney(reportOutcome())}
      />
    );
  // A status that is still loading, 'PAID' or unknown to the app shows nothing. Past this line,
  // just the two statuses with a text remain, which the ternary below relies on.
  if (status !== 'APPLYING' && status !== 'REJECTED') return null;
  return (
    <Text role="status" style={style.text}>
      {st(status === 'APPLYING' ? 'trial_applying' : 'trial_rejected')}
    </Text>
  );
};

interface CouponProps {
  coupon: RewardCoupon;
  onRedeem: (coupon: RewardCoupon) => void;
}

/** Text for a coupon that can't be redeemed; undefined for unknown states. The server may still call an expired one available. */
const stateTextOf = ({ status }: RewardCoupon): PlainMessageId | undefined => {
  if (status === 'REDEEMED') return 'trial_redeemed_tag';
  return status === 'EXPIRED' || status === 'AVAILABLE' ? 'bonus_expired' : undefined;
};

const TrialFundCouponCard = ({ coupon, onRedeem }: CouponProps) => {
  const st = useStr();
  const num = useNum();
  const kyc = useKycData();
  // The key carries no coupon id, so redeeming one coupon makes the buttons of all redeemable
  // cards busy, not just the one pressed.
  const isBusy = useBusy(couponLockKey);
  const timeLeft = useCountdown(coupon.expire_time);
  // Computed on each render and not kept in state, so a coupon that stops being redeemable loses
  // its button, note and requirement together at the next render.
  const isOpen = isRedeemable(coupon);
  // While the verification level is unknown, the server decides.
  const isVerified = !kyc || checkKycLevel(coupon.kyc_level, kyc);
  // A closed coupon in an unknown state gets neither tag nor button, so the card makes no claim
  // about it.
  const endText = isOpen ? undefined : stateTextOf(coupon);
  // The user's own money that the futures account must contain.
  const requiredBalance = calculateRequiredAmount(coupon);
  // The order of the checks matters: a closed coupon gets no button even if the user isn't
  // verified, so nobody is sent to verify for a coupon that is gone. An unverified user gets the
  // way to verification in place of the redeem button.
  const createButton = () => {
    if (!isOpen) return undefined;
    if (!isVerified) return { text: st('trial_verify'), onPress: () => navigate('KycResultPage') };
    return { text: st('trial_redeem'), onPress: () => onRedeem(coupon), isBusy };
  };
  // Goes through the same cases in the same order as `createButton`, so that the note fits the
  // button beside it. Change both together.
  const createNote = () => {
    if (!isOpen) return undefined;
    if (!isVerified) return st('trial_takes_identity', { level: coupon.kyc_level });
    return timeLeft && st('bonus_time_left', { time: timeLeft });
  };
  // The title compares with `!== 0` instead of testing for a truthy number, because
  // `Number('NaN')` is falsy but not equal to 0. A requirement of '0' or '0.00' gives the plain
  // title, while an unknown one still says that own money is needed, with '--' as the amount.
  return (
    <TicketCard
      amount={num(coupon.reward_usdt, { precision: 2, of: 'USDT' })}
      coin="USDT"
      tag={endText && st(endText)}
      title={
        isOpen && Number(requiredBalance) !== 0
          ? st('trial_needs_own', { amount: num(requiredBalance, { coin: 'USDT' }) })
          : st('futures_trial_type_manual')
      }
      note={createNote()}
      button={createButton()}
    />
  );
};

/**
 * `Partial` makes the lookup possibly undefined, which forces `Fund` to supply a title for
 * statuses that aren't listed.
 */
const titleByStatus: Partial<Record<string, PlainMessageId>> = {
  ACTIVE: 'trial_fund_active',
  RECYCLED: 'trial_fund_returned',
  USED: 'trial_fund_used',
};

const Fund = ({ fund }: { fund: TrialRecord }) => {
  const st = useStr();
  const num = useNum();
  const { request_id: requestId, amount, status, create_time } = fund;
  return (
    <TouchableOpacity onPress={() => navigate('TrialUsedDetailPage', { requestId })}>
      <RecordCard
        title={st(titleByStatus[status] ?? 'futures_trial_type_manual')}
        time={create_time}
        value={<CurrencyText text={num(amount, { precision: 2, of: 'USDT' })} currency="USDT" />}
      />
    </TouchableOpacity>
  );
};

const TrialMoney = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  // `isKnown` keeps an unknown balance apart from a real zero: the former appears as '--', the
  // latter as a number.
  const { trialBalance, isKnown } = useFuturesTrialBalance();
  // Coupons arrive as one list, so `PagedRows` gets them as `rows` together with their query. The
  // funds below come in pages and are passed as `pages`.
  const coupons = useQuery(trialCoupons);
  const funds = useTrialRecord({ limit: 20 });
  // One function serves all cards. The cards don't wait for its promise, as `useRedeem` reports
  // the outcome itself.
  const redeem = useRedeem();
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
      <View style={style.part}>
        <Text style={style.text}>{st('trial_now')}</Text>
        <Text style={style.total}>{isKnown ? num(trialBalance, { precision: 2, coin: 'USDT' }) : '--'}</Text>
        <Text style={style.text}>{st('trial_about')}</Text>
        <Application />
      </View>
      <View style={style.part}>
        <Text role="heading" style={style.title}>
          {st('trial_coupons')}
        </Text>
        <PagedRows isSection rows={coupons.data} list={coupons} emptyState={st('trial_coupons_none')}>
          {(coupon) => (
            <TrialFundCouponCard
              key={coupon.coupon_id}
              coupon={coupon}
              onRedeem={(selectedCoupon) => void redeem(selectedCoupon)}
            />
          )}
        </PagedRows>
      </View>
      <Text role="heading" style={[style.title, style.heading]}>
        {st('trial_records')}
      </Text>
      <PagedRows isSection pages={funds} emptyState={st('future_no_data')}>
        {(fund) => <Fund key={fund.request_id} fund={fund} />}
      </PagedRows>
    </ScrollView>
  );
};

/**
 * Trial funds, which the exchange lends to new futures users: the balance and an application for them, coupons that can be redeemed
 * for them, and a list of all funds so far.
 */
export default function FuturesTrialFundPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('futures_trial_type_manual')}>
      <WithFuturesAccount>
        <TrialMoney />
      </WithFuturesAccount>
    </SignedInPage>
  );
}

/**
 * Declared below the components that use it, which works because they read it when they render,
 * after the module has been evaluated. `heading` adds the side padding of 16 that the other titles
 * get from the `part` around them.
 */
const styles = createStyles((t) => ({
  part: { padding: 16, gap: 12 },
  total: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  heading: { paddingHorizontal: 16, paddingTop: 12 },
  text: { ...font.body, color: t.secondary },
}));
