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
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { packetDedupeKeyOf, packetLockKey } from './submitPacket';

/** Contents of the fields. */
interface Typed {
  type: RedPacketType;
  coin: string;
  count: string;
  amount: string;
  wishing: string;
  days: string;
  /** Undefined until the user enters one; the user's own code is used then. */
  invitationCode?: string;
  /** Amount before the last change of kind, and what it was converted to. Changing back restores it. */
  before?: { amount: string; count: string; converted: string };
}

const blank = {
  count: '',
  amount: '',
  wishing: '',
  days: String(PeriodRange.min),
  before: undefined,
};

/** State and validation of the form for sending a packet. */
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
    const figure = parseTypedAmount(amount) ?? '';
    return {
      type,
      coin,
      amount: parseTypedAmount(count) ?? '',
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
  // A packet that may have been sent can already have reduced the balance and the daily limit.
  const mayBeSent = useUnanswered(
    packetLockKey,
    packetDedupeKeyOf(transferPacketParamsToRequestParams(params, st)),
  );
  const isCounted = countProblem(params.amount, st) === undefined;
  const maxAmount =
    type === RedPacketType.Certain && isCounted
      ? new SafeDecimal(available).dividedBy(params.amount)
      : available;

  const enter = (change: Partial<Typed>) => setTyped((last) => ({ ...last, ...change }));
  const chooseKind = (next: RedPacketType) => {
    if (next === type) return;
    const { before } = typed;
    const isUnchanged = before?.converted === amount && before.count === count;
    // Restores the original amount, as converting it back could lose its last digits.
    const converted = isUnchanged ? before.amount : localizedFieldText(amountForKind(next, params));
    enter({ type: next, amount: converted, before: { amount, count, converted } });
  };
  return {
    typed: { ...typed, invitationCode },
    params,
    total: total || undefined,
    value,
    available,
    /** Maximum of the amount field. */
    most: NumberCommonUtils.effectiveDecimal(maxAmount, packetDecimals),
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
