import type { BotFormProps } from '@/bot/create/BotKind';
import { useMoonStrategy } from '@/bot/grid/moonGrids';
import { report } from '@/network/report/analytics';
import { GridFields } from './GridFields';

/** Form for preset grids, where the user only chooses the investment. */
export default function MoonGridForm(props: BotFormProps) {
  const { kind, symbol, params, start } = props;
  // Analytics event for the creation, set by the catalogue entry that opened the form.
  const event = params.botParams?.moon?.submitReport?.key;
  const { strategy, isCurrent, error, refetch } = useMoonStrategy(kind.key, symbol);
  return (
    <GridFields
      {...props}
      start={(bot) => {
        if (event) report(event);
        return start(bot);
      }}
      suggestionQuery={{
        suggestions: strategy ? [strategy] : [],
        isLoading: !strategy && !error,
        isCurrent,
        hasFailed: Boolean(error),
        refetch,
      }}
      // Tells the server which preset the settings are from.
      identifySuggestion={() => ({ copyType: kind.key })}
    />
  );
}
