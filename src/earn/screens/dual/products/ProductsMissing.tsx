import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { TryAgain } from '@/component/loading/TryAgain';
import { listStateOf } from '@/earn/dual/questions';

interface Props {
  list: { error: unknown; refetch: () => unknown };
  /** Something is there, but filtered out. */
  onReset?: () => void;
}

const place = { paddingTop: 64, paddingHorizontal: 16 };
const reasons = { maintenance: 'dual_list_maintained', notEnoughQuote: 'dual_list_none' } as const;

/** Why there is no product to choose, and what can be done about it. */
export const ProductsMissing = ({ list: { error, refetch }, onReset }: Props) => {
  const st = useStr();
  if (onReset)
    return (
      <EmptyComponent
        drawing="search"
        text={st('dual_list_filtered')}
        buttonText={st('reset_condition')}
        onPress={onReset}
        style={place}
      />
    );
  const reason = listStateOf(error);
  if (!error || reason)
    return <EmptyComponent text={st(reasons[reason ?? 'notEnoughQuote'])} style={place} />;
  return <TryAgain error={error} onRetry={refetch} style={place} />;
};
