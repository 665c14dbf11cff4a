import { useMemo, useState } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { useUnanswered } from '@/change/recovery/unanswered';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  amountForKind,
  amountProblem,
  countProblem,
  getDayMilliseconds,
  packetDecimals,
  packetKinds,
  type PacketParams,
  periodProblem,
  PeriodRange,
} from '@/rewards/redPackets/packetForm';
import { RedPacketType } from '@/rewards/redPackets/packets';
import {
  type SendableCoin,
  useLimitAmount,
  usePacketAmount,
  usePacketValue,
  useSenderLimitInfo,
} from '@/rewards/redPackets/sendable';
import { transferPacketParamsToRequestParams } from '@/rewards/redPackets/sendPacket';
import { fieldText, readAmount } from '@/wallet/withdrawal/amount';
import { packetLockKey, packetWishOf } from './submitPacket';

/** As it was typed. */
interface Typed {
  type: RedPacketType;
  coin: string;
  count: string;
  amount: string;
  wishing: string;
  days: string;
  /** The user's own code, until they enter one. */
  invitationCode?: string;
  /** What stood in the amount's field before another kind was chosen, and what that made of it: who goes back finds it again. */
  before?: { amount: string; count: string; became: string };
}

const blank = {
  count: '',
  amount: '',
  wishing: '',
  days: String(PeriodRange.min),
  before: undefined,
};

/** What has been entered, and what is to be said of it for the balance and the limits as they are now. */
export const usePacketForm = (rows: readonly SendableCoin[]) => {
  const st = useStr();
  const { referralCode = '' } = useAccountInfo();
  const first = rows.find(({ base }) => base === 'USDT') ?? rows[0];
  const [typed, setTyped] = useState<Typed>({
    ...blank,
    type: RedPacketType.Random,
    coin: first?.base ?? '',
  });
  const { type, coin, count, amount, wishing, days, invitationCode = referralCode } = typed;
  const params = useMemo<PacketParams>(() => {
    const figure = readAmount(amount) ?? '';
    return {
      type,
      coin,
      amount: readAmount(count) ?? '',
      basePerAmount: type === RedPacketType.Certain ? figure : '',
      baseTotalAmount: type === RedPacketType.Certain ? '' : figure,
      wishing,
      expirationPeriod: getDayMilliseconds(Number(days)),
      invitationCode: invitationCode.trim(),
    };
  }, [type, coin, count, amount, wishing, days, invitationCode]);

  const row = rows.find(({ base }) => base === coin);
  const available = row?.available ?? '0';
  const value = usePacketValue(params, row);
  const limits = useLimitAmount();
  const { info: limitInfo } = useSenderLimitInfo();
  const total = usePacketAmount(params);
  // What may have been sent can have taken what the same lacks now, also of the day's limit.
  const mayBeSent = useUnanswered(
    packetLockKey,
    packetWishOf(transferPacketParamsToRequestParams(params, st)),
  );
  const isCounted = countProblem(params.amount, st) === undefined;
  const mayEnter =
    type === RedPacketType.Certain && isCounted
      ? new SafeDecimal(available).dividedBy(params.amount)
      : available;

  const enter = (change: Partial<Typed>) => setTyped((last) => ({ ...last, ...change }));
  const chooseKind = (next: RedPacketType) => {
    if (next === type) return;
    const { before } = typed;
    const isUntouched = before?.became === amount && before.count === count;
    // Equal shares can lose the last digits of a sum.
    const became = isUntouched ? before.amount : fieldText(amountForKind(next, params));
    enter({ type: next, amount: became, before: { amount, count, became } });
  };
  return {
    typed: { ...typed, invitationCode },
    params,
    total: total || undefined,
    value,
    available,
    /** All that the amount's field can take. */
    most: NumberCommonUtils.effectiveDecimal(mayEnter, packetDecimals),
    limitInfo,
    problems: {
      amount: amountProblem(
        params,
        {
          available: mayBeSent ? undefined : available,
          limit: limits[coin] ?? limits.default,
          dayLeft: mayBeSent ? undefined : limitInfo?.day_left,
          value,
        },
        st,
      ),
      count: countProblem(params.amount, st),
      days: periodProblem(days, st),
    },
    kind: packetKinds[type],
    enter,
    chooseKind,
    clear: () => setTyped((last) => ({ ...last, ...blank })),
  };
};
