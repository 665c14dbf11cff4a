import { useStr } from '@/base/texts/translate';
import { GridStopType, ProfitStop } from '@/base/trade/orderTypes';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { emptyLevel, type StopDraft, type StopKind } from './stopDraft';
import { stopKindTitle } from './StopLevelFields';
import type { StopSubject } from './stopProblem';

const stopKinds = [GridStopType.price, ...Object.values(ProfitStop)];

interface Props {
  kind: StopKind;
  subject: StopSubject;
  onChange: (changes: Partial<StopDraft>) => void;
}

/** Tabs that select whether a stop is a price, or a profit or loss. Another kind starts with empty fields. */
export const StopKindTabs = ({ kind, subject, onChange }: Props) => {
  const st = useStr();
  return (
    <SliderTopBar
      items={stopKinds.map((name) => ({ title: st(stopKindTitle(name, subject)) }))}
      index={stopKinds.indexOf(kind)}
      onSelected={(index) =>
        onChange({
          kind: stopKinds[index] ?? GridStopType.price,
          level: emptyLevel,
          high: emptyLevel,
          // Prices have no sign, but profits need one: without it, a stop-loss would end the bot at a profit.
          isLoss: subject.side === 'sl',
        })
      }
    />
  );
};
