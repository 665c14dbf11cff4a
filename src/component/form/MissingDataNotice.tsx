import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { StaleNotice } from '@/component/list/StaleNotice';

/** Milliseconds: what comes at once needs no word. */
const waitLimit = 2000;

interface Props {
  text: string;
  onRetry: () => void;
}

/** Says in a form what isn't known that its button waits for. That is asked for again anyway; a tap does so at once. */
export const MissingDataNotice = ({ text, onRetry }: Props) => {
  const { isLate, restartTimeout } = useLoadTimeout(waitLimit);
  if (!isLate) return null;
  const retry = () => {
    restartTimeout();
    onRetry();
  };
  return <StaleNotice isInForm text={text} onRetry={retry} />;
};
