import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';
import { StaleNotice } from '@/component/list/StaleNotice';

/** Milliseconds before the notice appears. */
const waitLimit = 2000;

interface Props {
  text: string;
  onRetry: () => void;
}

/** Explains which missing data keeps a form's button disabled. Data is reloaded automatically; a tap reloads it immediately. */
export const MissingDataNotice = ({ text, onRetry }: Props) => {
  const { isLate, restartTimeout } = useLoadTimeout(waitLimit);
  if (!isLate) return null;
  const retry = () => {
    restartTimeout();
    onRetry();
  };
  return <StaleNotice withoutMargins text={text} onRetry={retry} />;
};
