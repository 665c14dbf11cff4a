/*
 * Opens a sheet with the money records of one position. `openRecordSheet` passes the position to
 * `RecordSheet`, which lists its cashflows by type and hands the same position to `Transfers` for
 * the section below. The two lists come from separate hooks and have their own empty texts. For
 * cross margin, a note replaces the second list.
 */
import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PagedRows } from '@/component/list/PagedRows';
import { ParamsList } from '@/component/row/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getDisplayCurrency } from '@/futures/account/hiddenDemoMode';
import { type Cashflow, usePositionCashflow } from '@/futures/records/cashflows';
import { useMarginTransfers } from '@/futures/records/marginTransfers';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { marginFormat } from '@/market/pair/marginFormat';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { gainFormat } from '@/network/number/moneyFormat';

/**
 * Text keys by cashflow type. `isKnownType` takes its type from these keys, so an entry added here
 * is recognised without further changes. Rows of other types are still listed, under
 * `record_other`.
 */
const recordTitles = {
  profit: 'record_profit',
  fee: 'record_fee',
  funding: 'record_funding',
  liquidation: 'record_liquidation',
} as const;
const isKnownType = (type: string): type is keyof typeof recordTitles => type in recordTitles;

interface Props {
  position_id: string;
  /** The position is closed. */
  isHistory: boolean;
  /** `CROSS`, or any other value for isolated margin. */
  mode: string;
}

/** Manual margin transfers. Cross positions have none, as they use the margin of the account. */
const Transfers = ({ position_id, mode }: Omit<Props, 'isHistory'>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_second: timeText } = useDateFormatter();
  const isCross = mode === 'CROSS';
  // Receives false for cross positions. The hook must stay above the early return, as React needs
  // the same hooks to run in each render.
  const pages = useMarginTransfers(position_id, !isCross);
  if (isCross) return <Text style={style.note}>{st('margin_transfer_cross_no_data')}</Text>;
  return (
    <PagedRows pages={pages} emptyState={st('margin_transfer_no_data')} isSection>
      {({ time, coin, amount }) => (
        <ParamsList
          // Two transfers can have the same time.
          key={`${time}/${amount}`}
          data={[
            {
              title: timeText(time),
              // Transfers are neither profit nor loss, so they have no colour.
              value: `${num(amount, { ...marginFormat(coin), sign: 'always' })} ${getDisplayCurrency(coin)}`,
            },
          ]}
        />
      )}
    </PagedRows>
  );
};

/** Profit, fees and margin transfers of a position. */
const RecordSheet = ({ onClose, ...position }: Props & { onClose: () => void }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const list = usePositionCashflow(position);
  // A row can hold several coins, shown on one line each. Amounts of different coins are never
  // added up, and each has the precision of its own coin.
  const amountText = ({ coin, amount }: Cashflow['coins'][number]) =>
    `${num(amount, gainFormat(amount, getFuturesCoinPrecision(coin)))} ${getDisplayCurrency(coin)}`;
  return (
    <SheetFrame title={st('position_record_title')} onClose={onClose}>
      <PagedRows rows={list.data} list={list} emptyState={st('future_no_data')}>
        {({ type, coins }) => (
          <ParamsList
            key={type}
            data={[
              {
                title: st(isKnownType(type) ? recordTitles[type] : 'record_other'),
                value: coins.map(amountText).join('\n'),
              },
            ]}
          />
        )}
      </PagedRows>
      <Text style={style.title}>{st('margin_transfer_title')}</Text>
      <Transfers {...position} />
    </SheetFrame>
  );
};

export const openRecordSheet = (props: Props) => {
  // `close` is read only when `onClose` is called, after `openSheet` has returned. Passing `close`
  // directly as `onClose` would read it before it is initialised and throw.
  const close = openSheet(<RecordSheet {...props} onClose={() => close()} />);
};

const styles = createStyles((t) => ({
  title: { marginTop: 16, ...font.body, fontWeight: '600', color: t.accent },
  note: { paddingVertical: 8, ...font.body, color: t.secondary },
}));
