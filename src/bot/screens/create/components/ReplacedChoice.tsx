import { useStr } from '@/base/texts/translate';
import { Notes } from '@/bot/screens/components/Notes';

interface Props {
  /** Name of the user's choice. */
  chosen: string;
  /** Name of the choice that applies. */
  applied: string;
}

/** Notes that the current pair doesn't offer the user's choice, and what replaces it. Renders nothing if the choice applies. */
export const ReplacedChoice = ({ chosen, applied }: Props) => {
  const st = useStr();
  const isReplaced = chosen !== applied;
  return <Notes notes={[isReplaced && { text: st('bot_create_replaced', { chosen, fitting: applied }) }]} />;
};
