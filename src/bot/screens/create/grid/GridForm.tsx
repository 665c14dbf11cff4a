import type { BotFormProps } from '@/bot/create/BotKind';
import { useGridAIStrategy } from '@/bot/grid/proposals';
import { GridFields } from './GridFields';

/** A grid on any pair: as the exchange proposes it, or with a range of the user's own. */
export default function GridForm(props: BotFormProps) {
  const { proposals, isLoading, hasFailed, refetch } = useGridAIStrategy(props.symbol);
  const isCopy = props.seed?.copyType === 'copyStrategy';
  return (
    <GridFields
      {...props}
      offer={{ proposals, isLoading, refetch, hasFailed, isCurrent: true }}
      copyOf={({ copyFrom }) => ({ copyType: isCopy ? 'aiANDCopyStrategy' : 'ai', copyFrom })}
    />
  );
}
