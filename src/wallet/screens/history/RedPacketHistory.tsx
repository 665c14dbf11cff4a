import Gift from 'lucide-react-native/icons/gift';
import { map } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { useTheme } from '@/base/theme/styles';
import { PagedList } from '@/component/list/PagedList';
import { usePagedList } from '@/component/list/usePagedList';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { AuthType } from '@/network/request/AuthType';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';
import { toListPage, type TokenPage } from '../../history/tokenPage';
import { RecordRow } from './RecordRow';

const toRedPacket = (record: Data) => ({
  id: String(record.id),
  isSent: record.type === 'send',
  coin: textOf(record.coin) ?? '',
  amount: textOf(record.amount) ?? '0',
  time: numberOf(record.time),
});

const useRedPacketHistory = () =>
  usePagedList({
    key: ['wallet', 'records', 'redPacket'],
    ask: (page_token = '') =>
      question<TokenPage>(
        `${hosts().walletApiHost}/red_packet/records`,
        { page_token },
        { authType: AuthType.AccessAndSpot },
      ).pipe(map(toListPage(toRedPacket))),
  });

/** Red packets that the user has sent and received. */
export const RedPacketHistory = () => {
  const { $st, $num } = useTranslators();
  const { year_minute } = useDateFormatter();
  const { accent } = useTheme();
  return (
    <PagedList
      list={useRedPacketHistory()}
      keyExtractor={({ id }) => id}
      renderItem={({ item: { isSent, coin, amount, time } }) => (
        <RecordRow
          icon={<Gift size={20} color={accent} />}
          title={$st(isSent ? 'red_packet_sent' : 'red_packet_received')}
          note={year_minute(time)}
          amount={`${isSent ? '-' : '+'}${$num(amount, { coin })}`}
        />
      )}
    />
  );
};
