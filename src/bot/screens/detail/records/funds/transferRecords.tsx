import type { ReactElement } from 'react';
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { TransferType } from '@/base/trade/orderTypes';
import { textByDynamicId } from '@/bot/card/figureTexts';
import { receivedProfit } from '@/bot/copy/receivedProfit';
import type { TabProps } from '@/bot/detail/BotDetail';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { queryFsaOperationError } from '@/bot/errors/operationErrors';
import { hedgeSideNames, hedgeSides } from '@/bot/futuresGrid/hedge/sides';
import {
  type TransferRecord,
  useFetchTransferRecord,
  useFormatMarginRecord,
} from '@/bot/futuresGrid/records/transfers';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { lockedShares } from '@/bot/screens/change/money/lockedShares';
import { RecordList, type RecordProps, recordRow } from '@/bot/screens/detail/records/RecordList';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { coinName } from '@/market/pair/coinName';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { MarginRecordsItem } from './MarginRecordsItem';

/**
 * Part of a withdrawn profit that the user didn't receive. The leader of a copied bot gets a share, and so do a charity and the
 * exchange for locked grids, whose coins can't be withdrawn before a set date. `NaN` if unknown, 0 for other transfers.
 */
const sharedAmountOf = (bot: ExchangeOrder, { type, status, amount }: TransferRecord): SafeDecimal => {
  const isWithdrawnProfit = type === 'profit' && status !== 'error';
  return isWithdrawnProfit ? new SafeDecimal(amount).minus(receivedProfit(bot, amount)) : new SafeDecimal(0);
};

const TransferRow = recordRow(({ bot, record }: RecordProps<TransferRecord>) => {
  const st = useStr();
  const num = useNum();
  const moneyText = (amount: Numeric) => readableAmount(num, amount, record.coin);
  const sharedAmount = sharedAmountOf(bot, record);
  /**
   * Deducts the shared part from the record's amount, or in proportion from one side of a hedge. If the shared part is unknown,
   * returns the full amount, and `leaderNote` shows that the leader's share is unknown.
   */
  const userPartOf = (amount: string) => {
    if (sharedAmount.isZero() || sharedAmount.isNaN()) return amount;
    const userFraction = new SafeDecimal(1).minus(sharedAmount.div(record.amount));
    return new SafeDecimal(amount).times(userFraction).toFixed();
  };
  const row = useFormatMarginRecord({ ...record, amount: userPartOf(record.amount) });
  // Transfers with any other status are pending.
  const states: Partial<Record<string, string>> = {
    success: '',
    error: ` (${st('fund_records_failed')})`,
  };
  const investmentTitle = row.isIncoming ? 'bot_records_added' : 'bot_records_taken_out';
  const titles: Partial<Record<string, string>> = {
    profit: st('fund_records_profit_out'),
    // The server can omit the direction.
    investment: st(row.isIncoming === undefined ? 'grid_futures_real_invest' : investmentTitle),
  };
  const title = titles[record.type] ?? row.title;
  const sides = hedgeSides.flatMap((side) => {
    const amount = record[`${side}_amount`];
    return isPositive(amount) ? [`${st(hedgeSideNames[side])}: ${moneyText(userPartOf(amount))}`] : [];
  });
  // The shares of a locked grid are listed above the records.
  const hasLeaderShare = !bot.exchangeGridV4FuturesOrder?.locked_order && !sharedAmount.isZero();
  const leaderNote = hasLeaderShare ? [`${st('copy_leaders_share')}: ${moneyText(sharedAmount)}`] : [];
  // The lists only request transfers of a known type.
  const type = record.type as TransferType;
  const failure =
    record.status === 'error' && record.error
      ? [queryFsaOperationError(type, record.error, textByDynamicId)]
      : [];
  return (
    <MarginRecordsItem
      {...row}
      isIncrease={row.isIncoming}
      title={title + (states[record.status] ?? ` (${st('fund_records_pending')})`)}
      notes={[...sides, ...leaderNote, ...failure]}
    />
  );
});

interface TransferProps extends TabProps {
  type: TransferType;
  header?: ReactElement;
}

/** One list in the history of a bot. The exports below show transfers of margin, of the investment, and of withdrawn profit. */
const Transfers = ({ bot, isVisible, type, header }: TransferProps) => (
  <RecordList
    bot={bot}
    header={header}
    pages={useFetchTransferRecord({ id: bot.id, orderType: bot.orderType, isVisible, type })}
    Row={TransferRow}
  />
);
export const MarginRecord = (props: TabProps) => <Transfers {...props} type="margin" />;
export const InvestmentRecord = (props: TabProps) => <Transfers {...props} type="investment" />;

/** Withdrawn profit of a locked grid, and how it was split. */
const LockedProfit = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const num = useNum();
  const withdrawn = bot.exchangeGridV4FuturesOrder?.profitWithdrawn ?? 0;
  const moneyText = (amount: Numeric) => readableAmount(num, amount, coinName(bot.quote));
  return (
    <View style={{ padding: 16 }}>
      <ParamsList
        data={lockedShares(withdrawn).map(({ title, share }) => ({
          title: st(title),
          value: moneyText(share),
        }))}
      />
    </View>
  );
};

/** Opens the sheet that withdraws profit from a running bot. It also shows how much can be withdrawn. */
const WithdrawProfitLink = ({ bot }: { bot: ExchangeOrder }) => {
  const payOut = botActionsFor(bot).find(({ key }) => key === 'payOut');
  if (!payOut) return null;
  return (
    <View style={{ paddingHorizontal: 16 }}>
      <LinkRow text={payOut.title} onPress={() => payOut.run(bot)} />
    </View>
  );
};

export const ProfitRecord = (props: TabProps) => (
  <Transfers
    {...props}
    type="profit"
    header={
      <>
        {props.bot.exchangeGridV4FuturesOrder?.locked_order && <LockedProfit bot={props.bot} />}
        <WithdrawProfitLink bot={props.bot} />
      </>
    }
  />
);
