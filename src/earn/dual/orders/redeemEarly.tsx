import { firstValueFrom, map, type Observable } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { $st, type Translate, useStr } from '@/base/texts/translate';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { useBusy } from '@/component/change/busy';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { now } from '@/network/clock/now';
import { formatNumber } from '@/network/number/formatNumber';
import { useQuery } from '@/network/query/useQuery';
import { CommitRedeemStatus, DCMV2, type RedeemReply } from '../DCMV2';
import { sideOf } from '../figures';
import { refreshDual } from '../refreshDual';
import {
  DualCoinType,
  DualInvestmentStatus,
  type DualOrderRecord,
  DualOrderRedeemState,
  type DualRedemption,
  DualSettlementStatus,
} from '../terms';

const hour = 3_600_000;

/** In its last hour an investment can only be waited for. */
export const isOrderEarlyRedeemable = (order: DualOrderRecord): boolean =>
  order.investment_state === DualInvestmentStatus.FILLED &&
  order.settlement_state === DualSettlementStatus.UNSETTLED &&
  !order.redeem_state &&
  order.expire_time - now() > hour;

/** "2 days", and "5 hours" on the last one. */
export const formatExpireTime = (expireTime: number, t: Translate): string => {
  const hours = Math.floor((expireTime - now()) / hour);
  return hours >= 24
    ? t('common_time_day', { day: Math.floor(hours / 24) })
    : t('common_time_hour', { hour: hours });
};

/** What leaving now pays, in the coin that was put in. */
export const getRedeemInfo = (order: DualOrderRecord, redemption: DualRedemption) => {
  const { coin, decimals } = sideOf(order, order.dual_type);
  const { redeem_base_amount, redeem_currency_amount } = redemption;
  const isBase = order.dual_type === DualCoinType.base;
  return { finalSettlement: (isBase ? redeem_base_amount : redeem_currency_amount) ?? '0', coin, decimals };
};
type RedeemInfo = ReturnType<typeof getRedeemInfo>;

const Decline = ({ text, onNo, onYes }: { text: string; onNo: () => void; onYes: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st('dual_redeem_less_title')}
      actions={[
        { text: st('button_cancel'), onPress: onNo },
        { text: st('dual_redeem_anyway'), onPress: onYes },
      ]}
    >
      {text}
    </SheetFrame>
  );
};

/** What the user has seen is more than what it pays by now. */
export const declineText = ({ coin, decimals, finalSettlement }: RedeemInfo, old: string): string => {
  const show = (value: string) => formatNumber(value, localeData.read().locale, { precision: decimals });
  return $st('dual_v2_redeem_confirm_profit_decline_content', {
    invest_coin: coin,
    old: show(old),
    new: show(finalSettlement),
  });
};
const agreeToLess = (text: string): Observable<boolean> =>
  ask<boolean>(
    inSheet([260]),
    ({ answer, leave }) => <Decline text={text} onNo={leave} onYes={answer(true)} />,
    { ifLeft: false, kind: 'dualRedeem' },
  );

const inWork = (id: string) => `dual/${id}`;

/** Ends an investment before its time. If that pays less than the user has seen, they are asked again. */
export const redeemEarly = (
  order: DualOrderRecord,
  shown: string,
  tell: (end: End<RedeemReply>) => void = tellEnd($st('dual_redeemed')),
): Promise<End<RedeemReply>> => {
  const { base, client_dual_id } = order;
  const hasLeft = () =>
    DCMV2.queryInvestInfo({ base, client_dual_id }).pipe(
      map(({ redeem_state }): RedeemReply | undefined =>
        redeem_state === DualOrderRedeemState.REDEEMED ? { status: CommitRedeemStatus.SUCCESS } : undefined,
      ),
    );
  return change({
    thing: inWork(client_dual_id),
    what: 'redeem',
    choice: { client_dual_id, redeem_amount: shown },
    sameBy: (choice) => choice.client_dual_id,
    steps: async (choice, tools) => {
      const first = await tools.send((once) => DCMV2.redeem(choice, once), hasLeft);
      if (first.status === CommitRedeemStatus.SUCCESS) return first;
      if (first.status === CommitRedeemStatus.PROFIT_DECLINE) {
        const paid = first.currentRefundInfo ?? (await firstValueFrom(DCMV2.redemption(client_dual_id)));
        await tools.ask(agreeToLess(declineText(getRedeemInfo(order, paid), shown)));
        const agreed = { ...choice, ignore_check_profit: true };
        const second = await tools.send((once) => DCMV2.redeem(agreed, once), hasLeft);
        if (second.status === CommitRedeemStatus.SUCCESS) return second;
      }
      throw { message: $st('dual_redeem_too_late') };
    },
    tell: (end) => {
      refreshDual();
      tell(end);
    },
  });
};

/** All that a sheet needs for leaving an investment early. */
export const useDCManualRedeemProcessor = (order: DualOrderRecord) => {
  const st = useStr();
  const { client_dual_id, expire_time } = order;
  const { data, error, refetch } = useQuery({
    key: ['earnDual', 'redemption', client_dual_id],
    ask: () => DCMV2.redemption(client_dual_id),
    enabled: isOrderEarlyRedeemable(order),
    pollEvery: 10_000,
  });
  const info = data && getRedeemInfo(order, data);
  return {
    info,
    error: error ?? undefined,
    refetch,
    timeLeft: formatExpireTime(expire_time, st),
    isBusy: useBusy(inWork(client_dual_id)),
    redeem: () => info && void redeemEarly(order, info.finalSettlement),
  };
};
