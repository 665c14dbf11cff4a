import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { InlineRetry } from '@/component/loading/InlineRetry';
import { emptyListReason } from '@/earn/dual/dualQueries';

interface Props {
  list: { error: unknown; refetch: () => unknown };
  /** Resets the filter. Set if the filter hides all products. */
  onReset?: () => void;
}

const containerStyle = { paddingTop: 64, paddingHorizontal: 16 };
/** Text ids by reason. "notEnoughQuote" means that all products are sold out. Also used for empty lists without an error. */
const reasons = { maintenance: 'trading_search_maintenance_text', notEnoughQuote: 'dual_list_none' } as const;

/** Explains why a list of products is empty, with an action if there is one. */
export const ProductsMissing = ({ list: { error, refetch }, onReset }: Props) => {
  const st = useStr();
  if (onReset)
    return (
      <EmptyComponent
        drawing="search"
        text={st('dual_list_filtered')}
        buttonText={st('reset_condition')}
        onPress={onReset}
        style={containerStyle}
      />
    );
  const reason = emptyListReason(error);
  if (!error || reason)
    return <EmptyComponent text={st(reasons[reason ?? 'notEnoughQuote'])} style={containerStyle} />;
  return <InlineRetry error={error} onRetry={refetch} style={containerStyle} />;
};
