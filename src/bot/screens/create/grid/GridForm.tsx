import type { BotFormProps } from '@/bot/create/BotKind';
import { useGridAIStrategy } from '@/bot/grid/suggestions';
import { GridFields } from './GridFields';

/** Form for spot grids, with a suggested or custom range. */
export default function GridForm(props: BotFormProps) {
  const { proposals: suggestions, isLoading, hasFailed, refetch } = useGridAIStrategy(props.symbol);
  const isCopy = props.seed?.copyType === 'copyStrategy';
  return (
    <GridFields
      {...props}
      // `isCurrent`: these suggestions aren't stored on the device, so there are no old ones to replace first.
      suggestionQuery={{ suggestions, isLoading, refetch, hasFailed, isCurrent: true }}
      // Marks a bot that uses an unchanged suggestion, whose id is `copyFrom`. Forms opened to copy a bot send another type.
      identifySuggestion={({ copyFrom }) => ({ copyType: isCopy ? 'aiANDCopyStrategy' : 'ai', copyFrom })}
    />
  );
}
