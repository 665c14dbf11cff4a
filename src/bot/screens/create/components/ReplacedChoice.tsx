import { useStr } from '@/base/texts/translate';
import { Notes } from '@/bot/screens/components/Notes';

interface Props {
  /** Names of the user's choice, and of the one that replaces it. */
  chosen: string;
  fitting: string;
}

/** Note that the current pair doesn't offer the user's choice. */
export const ReplacedChoice = ({ chosen, fitting }: Props) => {
  const st = useStr();
  return <Notes notes={[chosen !== fitting && { text: st('bot_create_replaced', { chosen, fitting }) }]} />;
};
