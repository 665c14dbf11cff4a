/*
 * Page with the profits of the card named in the route. A single paged list supplies both the rows
 * and the chart in the header.
 */
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { payCardApi } from '@/card/requests';
import type { Card } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { usePagedList } from '@/component/list/usePagedList';
import { DayProfitList } from './DayProfitList';
import { Earnings } from './Earnings';

const Profits = ({ card }: { card: Card }) => {
  // `refresh` goes to the header as `onPayoutDue`, so the end of the countdown there reloads the
  // rows here.
  const days = usePagedList(payCardApi.getDayProfits(card));
  return (
    <DayProfitList
      days={days}
      header={<Earnings card={card} days={days.listData} onPayoutDue={days.refresh} />}
    />
  );
};

/** Profits of a card's balance. */
export default function PayCardFinancialList() {
  const st = useStr();
  return (
    <CardPage title={st('card_earnings_title')} card_id={useParams('PayCardFinancialList')?.card_id}>
      {(card) => <Profits card={card} />}
    </CardPage>
  );
}
