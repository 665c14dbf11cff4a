import { VButton, VButtonType } from './VButton';

interface Props {
  title: string;
  onPress: () => void;
  /** Disabled while loading, or while input is missing. */
  isDisabled?: boolean;
}

/** The primary button of a page. */
export const PrimaryButton = ({ title, onPress, isDisabled }: Props) => (
  <VButton type={VButtonType.primary} text={title} onPress={onPress} disabled={isDisabled} />
);
