import { map, switchMap } from 'rxjs';
import { usePageFocused } from '@/base/activity/usePageActive';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import {
  type Data,
  toDecimalText,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { hosts, sendQuery } from '@/network/request/requests';
import { DWRecordStatus, type WalletTransaction } from './transaction';
import { offChainDeposit } from './useUsageRewardHistories';

/** Statuses of the server, in its own spelling. */
const statuses = new Map<unknown, DWRecordStatus>([
  ['SUBMITED', DWRecordStatus.reviewing],
  ['AUDITED', DWRecordStatus.processing],
  ['COMPLETED', DWRecordStatus.complete],
  ['REJECTED', DWRecordStatus.failed],
]);

type GrantRecord = WalletTransaction & {
  /** Type of the payment, such as "grant_salary". The text `dw_record_TYPE` describes it, if there is one. */
  grant: string;
};

/** Converts a payment by the exchange into a deposit. */
export const toGrantRecord = ({
  coin,
  create_time,
  amount,
  status,
  payment_type,
  remarks,
}: Data): GrantRecord => ({
  ...offChainDeposit,
  id: `grant/${String(create_time)}/${String(coin)}/${String(amount)}`,
  currency: String(coin),
  timestamp: toTimestamp(create_time),
  amount: new SafeDecimal(toDecimalText(amount)).toFixed(),
  status: statuses.get(status) ?? DWRecordStatus.reviewing,
  statusInner: status,
  approvalReason: toOptionalText(remarks),
  grant: String(payment_type),
});

/** The app's own market. The server finds the payments of an account by the id of its trading key there. */
const market = ExchangeID.VIZEDIR2;

const grants = {
  key: ['wallet', 'grants'],
  queryFn: () =>
    getTradeDependencyInstance()
      .getApiKeyCloudId(market)
      .pipe(
        switchMap((apiKey) =>
          sendQuery(`${hosts().balanceApiHost}/transfer/record/`, {
            market,
            apiKey,
            type_group: 'deposit',
          }),
        ),
        map((response) => toRecordList(toRecordOrEmpty(response).list).map(toGrantRecord)),
      ),
};

/** Payments by the exchange, such as salaries or compensations, as deposits. */
export const useGrantHistories = (enabled = true) => {
  const isFocused = usePageFocused();
  const { data, error, refetch } = useQuery({ ...grants, enabled: enabled && isFocused });
  return { records: data, error, refetch };
};
