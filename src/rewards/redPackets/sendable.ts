import { useEffect, useEffectEvent, useMemo } from 'react';
import { map } from 'rxjs';
import { useLocale, useStr } from '@/base/texts/translate';
import {
  defineRecord,
  numberOrUndefined,
  optionalLimit,
  text,
  texts,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { sendQuery } from '@/network/request/requests';
import { useConfigData } from '@/network/store/useConfigData';
import { useBalancesStale } from '@/wallet/balances/fullBalance';
import { useBalancesFullSectionList } from '@/wallet/balances/sections';
import { useDWCoinsBalance } from '@/wallet/withdrawal/withdrawable';
import { RedPacketParseError as showPacketError } from './packetErrors';
import { type AmountLimit, getTotalPacketValue, type PacketParams } from './packetForm';
import { packetsKey, packetUrl } from './packets';

// What the user can send as a red packet: a gift of money that is shared by a link.

/** Leveraged tokens, such as BTC3L or BTC3P. */
const checkIsLeverageCoin = (coin: string) => /\d[LSMP]$/.test(coin);

/** Whether the balances are loading, and the coins that can be sent. `undefined` if none is known, but there may be some. */
export const useSendableCoins = () => {
  const balances = useBalancesFullSectionList(useLocale());
  const hasFailed = useBalancesStale();
  // `useDWCoinsBalance` also reports an error as loading.
  const [, rows] = useDWCoinsBalance();
  const sendable = useMemo(
    () =>
      rows?.filter(({ base, available }) => {
        // False if the available amount is unknown ("NaN"). Such coins are included, as the server checks the amount, too.
        const isEmpty = Number(available) <= 0;
        return !isEmpty && !checkIsLeverageCoin(base);
      }),
    [rows],
  );
  // An empty list only means that the user has no coins if all balances are loaded. Balances from before the restart, and
  // incomplete responses, can lack coins.
  const hasCoins = Boolean(sendable?.length);
  const isListKnown = hasCoins || balances?.isSpotComplete;
  // Balances from before the restart are shown until the new ones arrive. If these can't be loaded, the page doesn't wait for them.
  const isAwaitingUpdate = balances?.isStored === true && !hasFailed;
  const isLoading = !balances || isAwaitingUpdate;
  return [isLoading, isListKnown ? sendable : undefined] as const;
};
export type SendableCoin = NonNullable<ReturnType<typeof useSendableCoins>[1]>[number];

/** Total amount of a packet. Empty or undefined while the input is incomplete. */
export const usePacketAmount = (params: PacketParams) => useMemo(() => getTotalPacketValue(params), [params]);

/** Value of a packet in USD; 0 while no coin or amount is entered, undefined if the coin has no price. */
export const usePacketValue = (params: PacketParams, coinBalance?: SendableCoin): number | undefined => {
  const total = usePacketAmount(params);
  if (!coinBalance) return 0;
  return coinBalance.USDPrice === undefined
    ? undefined
    : new SafeDecimal(coinBalance.USDPrice).times(total ?? 0).toNumber();
};

type LimitFile = Partial<Record<string, AmountLimit>>;
const readLimit = defineRecord({ min: text(), max: optionalLimit() });
const readLimits = (file: unknown): LimitFile =>
  Object.fromEntries(Object.entries(toRecordOrEmpty(file)).map(([coin, limit]) => [coin, readLimit(limit)]));
const noLimits: LimitFile = {};

/** Limits of packets by coin, as amounts of that coin. "default" applies to all others. */
export const useLimitAmount = (): LimitFile =>
  useConfigData('red_packet_send_limit_amount.json', readLimits) ?? noLimits;

const readSenderLimit = defineRecord({
  ...texts('day_limit', 'day_used', 'day_left'),
  kyc_level: numberOrUndefined(),
});
const senderLimit = {
  key: [...packetsKey, 'senderLimit'],
  queryFn: () => sendQuery(packetUrl('sender_limit')).pipe(map(readSenderLimit)),
};

/** The user's daily limit in USD. `info` is undefined while loading, or if there is no limit. Shows an error if loading fails. */
export const useSenderLimitInfo = () => {
  const st = useStr();
  // The limit can be renewed while the form is open.
  const { data, isLoading, error } = useQuery({ ...senderLimit, refetchInterval: minute });
  const showError = useEffectEvent((reason: unknown) => showPacketError(st, reason));
  const loadError = data ? undefined : error;
  useEffect(() => {
    if (loadError) showError(loadError);
  }, [loadError]);
  // Without a limit, the server omits all values.
  const info = data && Object.values(data).some((value) => value !== undefined) ? data : undefined;
  return { info, loading: isLoading };
};
