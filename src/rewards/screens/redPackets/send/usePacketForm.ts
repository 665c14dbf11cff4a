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
import { transferPacketParamsToRequestParams as toPacketRequest } from '@/rewards/redPackets/sendPacket';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { packetDedupeKeyOf, packetLockKey } from './submitPacket';

/** Contents of the fields. */
interface FormFields {
  type: RedPacketType;
  coin: string;
  count: string;
  /** Total, or the amount of each share for packets of type `Certain`, whose shares are equal. */
  amount: string;
  /** Message to the recipients. */
  wishing: string;
  days: string;
  /** Undefined until the user enters one. Until then, the user's own code is used. */
  invitationCode?: string;
  /**
   * Changing the kind of the packet converts the amount from the total to that of each share, or back. Stores the fields before
   * the last change, and the amount after it, so that changing back can restore the old amount.
   */
  beforeKindChange?: { amount: string; count: string; convertedAmount: string };
}

/** Fields that are cleared after a packet was sent. Its type and coin, and the invitation code, are kept for the next one. */
const emptyFields = {
  count: '',
  amount: '',
  wishing: '',
  days: String(PeriodRange.min),
  beforeKindChange: undefined,
};

/**
 * State and validation of the form for sending a red packet: money that is divided among the first people who open its link.
 */
export const usePacketForm = (rows: readonly SendableCoin[]) => {
  const st = useStr();
  const { referralCode = '' } = useAccountInfo();
  const initialCoin = rows.find(({ base }) => base === 'USDT') ?? rows[0];
  const [fields, setFields] = useState<FormFields>({
    ...emptyFields,
    type: RedPacketType.Random,
    coin: initialCoin?.base ?? '',
  });
  const { type, coin, count, amount, wishing, days, invitationCode = referralCode } = fields;
  const params = useMemo<PacketParams>(() => {
    const enteredAmount = parseTypedAmount(amount) ?? '';
    return {
      type,
      coin,
      // Unlike the field `amount`, `PacketParams.amount` is the number of shares.
      amount: parseTypedAmount(count) ?? '',
      basePerAmount: type === RedPacketType.Certain ? enteredAmount : '',
      baseTotalAmount: type === RedPacketType.Certain ? '' : enteredAmount,
      wishing,
      expirationPeriod: getDayMilliseconds(Number(days)),
      invitationCode: invitationCode.trim(),
    };
  }, [type, coin, count, amount, wishing, days, invitationCode]);

  const { amount: shareCount } = params;
  const coinBalance = rows.find(({ base }) => base === coin);
  const available = coinBalance?.available ?? '0';
  const value = usePacketValue(params, coinBalance);
  const limits = useLimitAmount();
  const { info: limitInfo } = useSenderLimitInfo();
  // Unverified users have a daily limit of 0. It is ignored, so that the attempt to send asks for the verification instead.
  const dayLeft = limitInfo?.kyc_level === 0 ? undefined : limitInfo?.day_left;
  const total = usePacketAmount(params);
  // A packet that may have been sent can already have reduced the balance and the daily limit.
  const mayBeSent = useUnanswered(packetLockKey, packetDedupeKeyOf(toPacketRequest(params, st)));
  const isCountValid = countProblem(shareCount, st) === undefined;
  const maxAmount =
    type === RedPacketType.Certain && isCountValid
      ? new SafeDecimal(available).dividedBy(shareCount)
      : available;

  const updateFields = (change: Partial<FormFields>) => setFields((previous) => ({ ...previous, ...change }));
  const chooseKind = (newType: RedPacketType) => {
    if (newType === type) return;
    const { beforeKindChange } = fields;
    const isUneditedSince = beforeKindChange?.convertedAmount === amount && beforeKindChange.count === count;
    // Restores the old amount if possible, as converting it back could lose its last digits.
    const convertedAmount = isUneditedSince
      ? beforeKindChange.amount
      : localizedFieldText(amountForKind(newType, params));
    updateFields({
      type: newType,
      amount: convertedAmount,
      beforeKindChange: { amount, count, convertedAmount },
    });
  };
  return {
    fields: { ...fields, invitationCode },
    params,
    /** Amount of all shares. Undefined while the input is incomplete. */
    total: total || undefined,
    /** Value of the packet in USD. Undefined if the coin has no price. */
    value,
    available,
    /** Maximum of the amount field. */
    maxAmount: NumberCommonUtils.effectiveDecimal(maxAmount, packetDecimals),
    problems: {
      amount: amountProblem(
        params,
        {
          available: mayBeSent ? undefined : available,
          limit: limits[coin] ?? limits.default,
          dayLeft: mayBeSent ? undefined : dayLeft,
          value,
        },
        st,
      ),
      count: countProblem(shareCount, st),
      days: periodProblem(days, st),
    },
    kind: packetKinds[type],
    updateFields,
    chooseKind,
    clear: () => setFields((previous) => ({ ...previous, ...emptyFields })),
  };
};
