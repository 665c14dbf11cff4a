import { ScrollView } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { actionsOf } from '../../change/actionsOf';
import { Figures } from '../../running/pieces/Figures';
import { detailOf } from '../botDetails';
import { ParameterLink } from './ParameterLink';

/** What a bot was told to do. What can be changed while it runs leads to where that is done. */
export const ParametersTab = ({ bot }: TabProps) => {
  const style = useStyle(styles);
  const symbol = useSymbolWithDefault(bot.symbol);
  const actions = bot.isRunning ? actionsOf(bot) : [];
  const rows = detailOf(bot).parameters?.(bot, symbol) ?? [];
  return (
    <ScrollView contentContainerStyle={style.page}>
      {rows.map(({ title, value, action, onPress }) => {
        const change = actions.find(({ key }) => key === action);
        const press = bot.isRunning ? (onPress ?? (change && (() => change.run(bot)))) : undefined;
        return press ? (
          <ParameterLink key={title} title={title} value={value} onPress={press} />
        ) : (
          <Figures key={title} rows={[{ title, value }]} />
        );
      })}
    </ScrollView>
  );
};

const styles = createStyles(() => ({ page: { padding: 16 } }));
