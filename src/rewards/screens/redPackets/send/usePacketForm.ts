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
  /** Number of shares. */
  count: string;
  /** Money in the packet, or in each share for packets of type `Certain`, whose shares are equal. */
  money: string;
  /** Message to the recipients. */
  wishing: string;
  days: string;
  /** Undefined until the user enters one. Until then, the user's own code is used. */
  invitationCode?: string;
  /** How `money` was converted when the user last changed the type: from the total to that of each share, or back. */
  lastConversion?: { from: string; to: string; count: string };
}

/** Fields that are cleared after a packet was sent. Its type and coin, and the invitation code, are kept for the next one. */
const emptyFields = {
  count: '',
  money: '',
  wishing: '',
  days: String(PeriodRange.min),
  lastConversion: undefined,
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
  const { type, coin, count, money, wishing, days, invitationCode = referralCode } = fields;
  const params = useMemo<PacketParams>(() => {
    const parsedMoney = parseTypedAmount(money) ?? '';
    return {
      type,
      coin,
      // In `PacketParams`, `amount` is the number of shares.
      amount: parseTypedAmount(count) ?? '',
      basePerAmount: type === RedPacketType.Certain ? parsedMoney : '',
      baseTotalAmount: type === RedPacketType.Certain ? '' : parsedMoney,
      wishing,
      expirationPeriod: getDayMilliseconds(Number(days)),
      invitationCode: invitationCode.trim(),
    };
  }, [type, coin, count, money, wishing, days, invitationCode]);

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
  const maxMoney =
    type === RedPacketType.Certain && isCountValid
      ? new SafeDecimal(available).dividedBy(shareCount)
      : available;

  const updateFields = (change: Partial<FormFields>) => setFields((previous) => ({ ...previous, ...change }));
  const chooseKind = (newType: RedPacketType) => {
    if (newType === type) return;
    const { lastConversion } = fields;
    const isUnedited = lastConversion?.to === money && lastConversion.count === count;
    const convertedMoney = isUnedited
      ? // The user changes back. Another conversion could lose the last digits: 10 / 3 * 3 is 9.99999999.
        lastConversion.from
      : localizedFieldText(amountForKind(newType, params));
    updateFields({
      type: newType,
      money: convertedMoney,
      lastConversion: { from: money, to: convertedMoney, count },
    });
  };
  return {
    fields: { ...fields, invitationCode },
    params,
    /** Money in all shares. Undefined while the input is incomplete. */
    total: total || undefined,
    /** Value of the packet in USD. Undefined if the coin has no price. */
    value,
    available,
    /** Maximum of the field `money`. */
    maxMoney: NumberCommonUtils.effectiveDecimal(maxMoney, packetDecimals),
    problems: {
      money: amountProblem(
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
