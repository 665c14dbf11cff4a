/*
 * Lists past bonuses for one-click positions, page by page. `Records` hands the paged query to
 * `PagedList`, which renders a `BonusRecord` for each bonus, with a title and a time that depend
 * on its status.
 */
import { SignedInPage } from '@/account/views/SignedInPage';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { PagedList } from '@/component/list/PagedList';
import { RecordCard } from '@/component/row/RecordCard';
import { CurrencyText } from '@/component/text/CurrencyText';
import { type Bonus, useBonusRecords } from '@/rewards/bonuses/bonuses';
import { BonusRecordStatus } from '@/rewards/bonuses/terms';

/** Titles by state. In any other state, the record shows the title of the bonus. */
const states: Partial<Record<string, PlainMessageId>> = {
  [BonusRecordStatus.used]: 'bonus_used',
  [BonusRecordStatus.expired]: 'bonus_expired',
  [BonusRecordStatus.uncollect_expired]: 'bonus_never_collected',
};

/**
 * Only a used bonus shows when it was used. The others show their expiry, including those that
 * were never collected: they have no time of use to show.
 */
const BonusRecord = ({ data }: { data: Bonus }) => {
  const st = useStr();
  const num = useNum();
  // Undefined for a status outside `states`, which makes the title below fall back to the bonus
  // text.
  const state = states[data.status];
  return (
    <RecordCard
      title={state ? st(state) : data.bonus_copywriting}
      time={data.status === BonusRecordStatus.used ? data.use_time : data.expire_time}
      value={
        <CurrencyText
          text={num(data.bonus_amount, { precision: 2, of: data.bonus_coin })}
          currency={data.bonus_coin}
        />
      }
    />
  );
};

/**
 * Bonuses are keyed by `bonus_id`, so the ids must be unique across all loaded pages.
 */
const Records = () => {
  const st = useStr();
  return (
    <PagedList
      list={useBonusRecords('open_futures_lite')}
      keyExtractor={({ bonus_id }) => bonus_id}
      renderItem={({ item }) => <BonusRecord data={item} />}
      emptyState={st('future_no_data')}
    />
  );
};

/** History of the bonuses for one-click positions. */
export default function SFBonusRecordPage() {
  const st = useStr();
  return (
    <SignedInPage title={st('sf_bonus_records')}>
      <Records />
    </SignedInPage>
  );
}
