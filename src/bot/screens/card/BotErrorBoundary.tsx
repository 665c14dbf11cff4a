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

/** Error boundary for a bot in a list. After an error, it resets when the recycled row shows another bot. */
export const BotErrorBoundary = ({ id, children }: { id: string; children: ReactNode }) => {
  const [failedId, setFailedId] = useState<string>();
  // Not simply the id of the bot, as a new key mounts the whole row again, which is slow while scrolling.
  const [boundaryKey, setBoundaryKey] = useState(0);
  if (failedId !== undefined && failedId !== id) {
    setFailedId(undefined);
    setBoundaryKey(boundaryKey + 1);
  }
  return (
    <ErrorBoundary key={boundaryKey} name="botCard" Problem={Problem} onFailure={() => setFailedId(id)}>
      {children}
    </ErrorBoundary>
  );
};

const styles = createStyles((t) => ({
  problem: { minHeight: 44, justifyContent: 'center' },
  text: { ...font.body, color: t.secondary },
}));
