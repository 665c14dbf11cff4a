import Bot from 'lucide-react-native/icons/bot';
import { useStr } from '@/base/texts/translate';
import { IconRow } from '@/component/row/IconRow';
import { startStrategy } from './openers';

/** Link to the form for a new dual bot. */
export const StrategyEntry = () => {
  const st = useStr();
  return <IconRow icon={Bot} title={st('dual_new_bot')} onPress={() => startStrategy()} />;
};
