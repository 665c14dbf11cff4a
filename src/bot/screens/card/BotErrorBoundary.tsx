import { type ReactNode, useState } from 'react';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorBoundary } from '@/component/loading/ErrorBoundary';

const Problem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity onPress={onRetry} style={style.problem}>
      <Text style={style.text}>{st('list_load_failed')}</Text>
    </TouchableOpacity>
  );
};

/** Error boundary for a bot in a list. It resets when a recycled row shows another bot. */
export const BotErrorBoundary = ({ id, children }: { id: string; children: ReactNode }) => {
  const [failedId, setFailedId] = useState<string>();
  return (
    <ErrorBoundary
      // After a failure, the key changes when the row shows another bot, which resets the boundary. With the bot's id as key,
      // every recycled row would be mounted again.
      key={failedId === undefined || failedId === id ? 'first' : 'next'}
      name="botCard"
      Problem={Problem}
      onFailure={() => setFailedId(id)}
    >
      {children}
    </ErrorBoundary>
  );
};

const styles = createStyles((t) => ({
  problem: { minHeight: 44, justifyContent: 'center' },
  text: { ...font.body, color: t.secondary },
}));
