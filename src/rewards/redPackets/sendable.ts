import { useEffect, useEffectEvent, useMemo } from 'react';
import { useStr } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useConfigData } from '@/network/store/useConfigData';
import { useQuery } from '@/network/query/useQuery';
import { question } from '@/trade_api/requests';
import { useDWCoinsBalance } from '@/wallet/withdrawal/withdrawable';
import { type AmountLimit, getTotalPacketValue, type PacketParams } from './packetForm';
import { packetsKey, packetUrl } from './packets';
import { RedPacketParseError, type SenderLimitInfo } from './refusals';

/** BTC3L, as balances call it, or BTC3P. */
const checkIsLeverageCoin = (coin: string) => /\d[LSMP]$/.test(coin);

/** Whether the balances are still awaited, and the coins that can be given away. */
export const useSendableCoins = () => {
  const [isLoading, rows] = useDWCoinsBalance();
  const sendable = useMemo(
    () => rows?.filter(({ base, available }) => Number(available) > 0 && !checkIsLeverageCoin(base)),
    [rows],
  );
  return [isLoading, sendable] as const;
};
export type SendableCoin = NonNullable<ReturnType<typeof useSendableCoins>[1]>[number];

export const usePacketAmount = (params: PacketParams) => useMemo(() => getTotalPacketValue(params), [params]);

/** What a packet is worth in US dollars; nothing where the coin has no price. */
export const usePacketValue = (params: PacketParams, row?: SendableCoin): number | undefined => {
  const total = usePacketAmount(params);
  if (!row) return 0;
  return row.USDPrice === undefined
    ? undefined
    : new SafeDecimal(row.USDPrice).times(new SafeDecimal(total)).toNumber();
};

type LimitFile = Partial<Record<string, AmountLimit>>;
const noLimits: LimitFile = {};

/** How much packets may hold, by coin; "default" stands for all others. */
export const useLimitAmount = (): LimitFile =>
  useConfigData<LimitFile>('red_packet_send_limit_amount.json') ?? noLimits;

const senderLimit = {
  key: [...packetsKey, 'senderLimit'],
  ask: () => question<SenderLimitInfo>(packetUrl('sender_limit')),
};

/** What the user may still send today; nothing for whom there is no limit. */
export const useSenderLimitInfo = () => {
  const st = useStr();
  const { data, isLoading, error } = useQuery(senderLimit);
  const tell = useEffectEvent((reason: unknown) => RedPacketParseError(st, reason));
  useEffect(() => {
    if (error) tell(error);
  }, [error]);
  const info = data && Object.keys(data).length > 0 ? data : undefined;
  return { info, loading: isLoading };
};
