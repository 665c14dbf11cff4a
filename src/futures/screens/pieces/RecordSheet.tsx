/*
 * Opens a sheet that shows the cashflows of one position, a block for each record with a line per
 * coin. The opener passes the position's id and the history flag through to the cashflow query,
 * and the query's result supplies both the rows and the paging. Each row turns its type into a
 * translated title and its coins into signed amounts.
 */
import { useTranslators } from '@/base/texts/numbers';
import { ParamsList } from '@/component/list/ParamsList';
import { PagedRows } from '@/component/list/PagedRows';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { getPnlPrecision } from '@/market/depth/pnlPrecision';
import { getDisplayCurrency } from '../../account/hiddenDemoMode';
import { type Cashflow, usePositionCashflow } from '../../records/positionRecords';

const names = {
  profit: 'record_profit',
  fee: 'record_fee',
  funding: 'record_funding',
  liquidation: 'record_liquidation',
} as const;
/**
 * Narrows the type so that it can index the table above. A type that isn't in the table is still
 * shown, under the title 'record_other'.
 */
const isKnown = (type: string): type is keyof typeof names => type in names;

interface Props {
  position_id: string;
  isHistory: boolean;
}

/** What a position has earned and paid so far. */
const RecordSheet = ({ onClose, ...shown }: Props & { onClose: () => void }) => {
  const { $st, $num } = useTranslators();
  const list = usePositionCashflow(shown);
  // A coin without an amount is written as '0'. The precision depends on the amount as well as on
  // the coin, so it is worked out anew for each entry.
  const amountText = ({ coin, amount = '0' }: Cashflow['coins'][number]) => {
    const precision = getPnlPrecision(amount, getFuturesCoinPrecision(coin));
    return `${$num(amount, { precision, rounding: 'floor', sign: 'always' })} ${getDisplayCurrency(coin)}`;
  };
  return (
    <SheetFrame title={$st('position_record_title')} onClose={onClose}>
      <PagedRows rows={list.data} list={list} none={$st('record_none')}>
        {({ type, coins }) => (
          <ParamsList
            key={type}
            data={[
              {
                title: $st(isKnown(type) ? names[type] : 'record_other'),
                value: coins.map(amountText).join('\n'),
              },
            ]}
          />
        )}
      </PagedRows>
    </SheetFrame>
  );
};

export const openRecordSheet = (props: Props) => {
  // `close` is read inside the arrow function only when the sheet asks to be closed, and by then
  // `openSheet` has returned and the constant is set.
  const close = openSheet(<RecordSheet {...props} onClose={() => close()} />, [320]);
};
