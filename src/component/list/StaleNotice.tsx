/*
 * Renders a notice that is one large button: pressing it anywhere runs the caller's reload through
 * `useRetry`. While a retry is under way, the button is disabled and marked busy, and a ring takes
 * the place of the retry label. The second line of text comes from `errorReason` and is left out
 * when that gives nothing.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useRetry } from '@/component/hooks/useRetry';
import { errorReason } from '@/component/loading/errorReason';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { ErrorText } from '@/component/text/ErrorText';

interface Props {
  /**
   * Falls back to the general load failure text when left out.
   */
  text?: string;
  /** Used to show the reason. */
  error?: unknown;
  /**
   * The result may have any type, so a function that returns a promise fits as well as one that
   * returns nothing.
   */
  onRetry: () => unknown;
  /** Without margins, for use between fields. */
  withoutMargins?: boolean;
}

/** Informs about outdated or missing data, with a button to reload it. */
export const StaleNotice = ({ text, error, onRetry, withoutMargins = false }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const reason = errorReason(error, st);
  const [isRetrying, retry] = useRetry(onRetry);
  return (
    <View style={!withoutMargins && style.apart}>
      <TouchableOpacity
        disabled={isRetrying}
        aria-busy={isRetrying}
        onPress={() => void retry()}
        style={style.notice}
      >
        <View style={style.words}>
          <ErrorText style={style.text}>{text ?? st('list_load_failed_empty')}</ErrorText>
          {Boolean(reason) && <Text style={style.text}>{reason}</Text>}
        </View>
        {isRetrying ? (
          <LoadingRing size={16} />
        ) : (
          <Text style={[style.text, style.retry]}>{st('common_try_again')}</Text>
        )}
      </TouchableOpacity>
    </View>
  );
};

/**
 * The words may shrink and the row may wrap, so a long text moves the retry label to a line of its
 * own instead of pushing it out of the notice.
 */
const styles = createStyles((t) => ({
  notice: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    justifyContent: 'space-between',
    columnGap: 12,
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: corner.control,
    backgroundColor: t.bgInfo,
  },
  apart: { marginHorizontal: 16, marginVertical: 8 },
  words: { flexShrink: 1, gap: 2 },
  text: { ...font.label, color: t.secondary },
  retry: { fontWeight: '600', color: t.accent },
}));
