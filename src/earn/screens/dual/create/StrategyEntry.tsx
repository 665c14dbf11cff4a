import Bot from 'lucide-react-native/icons/bot';
import { useStr } from '@/base/texts/translate';
import { PictureRow } from '@/component/row/PictureRow';
import { startStrategy } from './openers';

/** The way to a new bot, for who would rather not choose a product each time. */
export const StrategyEntry = () => {
  const st = useStr();
  return (
    <PictureRow
      icon={Bot}
      title={st('dual_entry_title')}
      text={st('dual_entry_text')}
      onPress={() => startStrategy()}
    />
  );
};
