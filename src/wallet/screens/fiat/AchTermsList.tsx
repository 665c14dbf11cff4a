import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import type { AchTerms } from '@/wallet/fiat/achApplication';

/** Minimum, fee and duration of a bank transfer from the United States (ACH). Unknown values are omitted. */
export const AchTermsList = ({ terms }: { terms: AchTerms }) => {
  const st = useStr();
  const num = useNum();
  const dollars = (value: string) =>
    value === 'NaN' ? undefined : num(value, { precision: 2, coin: 'USD' });
  const { min, fee, days } = terms;
  return (
    <ParamsList
      omitEmpty
      data={[
        { title: st('ach_terms_min'), value: dollars(min) },
        { title: st('word_fee'), value: dollars(fee) },
        {
          title: st('ach_terms_time'),
          value: days === undefined ? undefined : st('ach_terms_days', { days }),
        },
      ]}
    />
  );
};
