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
  // A new key resets the boundary. It only changes after a failure: with the id as the key, every recycled row would be mounted again.
  // If another bot fails in the same row, that changes the key back, so this bot is mounted twice before its error is shown.
  const showsNextBot = failedId !== undefined && failedId !== id;
  return (
    <ErrorBoundary
      key={showsNextBot ? 'next' : 'first'}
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
