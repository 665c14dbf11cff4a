import { VButton, VButtonType } from './VButton';

interface Props {
  title: string;
  onPress: () => void;
  /** Work is under way, or something is missing still. */
  isDisabled?: boolean;
}

/** The one thing to do next on a page. */
export const MainButton = ({ title, onPress, isDisabled }: Props) => (
  <VButton type={VButtonType.primary} text={title} onPress={onPress} disabled={isDisabled} />
);
