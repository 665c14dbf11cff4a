import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';

interface NoneProps {
  /** Explains that there are no suggestions, and what the user can do instead. */
  text: string;
  hasFailed: boolean;
  /** Undefined if another request wouldn't help. */
  onRetry?: () => void;
}

interface Props<Suggestion extends object> {
  suggestions: readonly Suggestion[];
  /** Undefined while loading, or without suggestions. */
  chosen?: Suggestion;
  nameOf: (suggestion: Suggestion) => string;
  /** Settings of the selected suggestion. While loading, their titles without values. */
  rows: readonly LabelledValue[];
  isLoading: boolean;
  hasFailed: boolean;
  /** Replaces the picker if there are no suggestions. After a failed request, an error text is shown instead. */
  emptyState: string;
  onChoose: (suggestion: Suggestion) => void;
  onRetry?: () => void;
}

/** Replaces the suggestions if there are none, or if the request failed. */
export const MissingSuggestionNotice = ({ text, hasFailed, onRetry }: NoneProps) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View style={style.none}>
      <Text style={style.text}>{hasFailed ? st('bot_create_proposals_failed') : text}</Text>
      {onRetry && <VButton text={st('common_try_again')} onPress={onRetry} />}
    </View>
  );
};

/** Suggested settings for a new bot, to select one. */
export const SuggestionPicker = <Suggestion extends object>(props: Props<Suggestion>) => {
  const { suggestions, chosen, nameOf, rows, isLoading, hasFailed, emptyState, onChoose, onRetry } = props;
  const style = useStyle(styles);
  if (!chosen && !isLoading)
    return (
      <View style={style.place}>
        <MissingSuggestionNotice text={emptyState} {...{ hasFailed, onRetry }} />
      </View>
    );
  return (
    <View style={style.card}>
      {!chosen && <View style={style.names} />}
      {suggestions.length > 1 && (
        <SliderTopBar
          items={suggestions.map((suggestion) => ({ title: nameOf(suggestion) }))}
          index={suggestions.findIndex((suggestion) => suggestion === chosen)}
          onSelected={(index) => {
            const suggestion = suggestions[index];
            if (suggestion) onChoose(suggestion);
          }}
        />
      )}
      <ParamsList data={rows.map((row) => ({ ...row, isLoading: isLoading && !chosen }))} />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { gap: 8 },
  /** Placeholder with the height of the tab bar. */
  names: { height: 36, borderRadius: corner.control, backgroundColor: t.bgSub },
  /** Approximate height of a suggestion, so that the form does not jump when the request is repeated. */
  place: { minHeight: 190, justifyContent: 'center' },
  none: { alignItems: 'center', gap: 12, paddingVertical: 16 },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
