/*
 * Renders a subtle link that reports the tap with the ranking's screen value and then opens the
 * ranking page on that same screen.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { report } from '@/network/report/analytics';
import type { TradeBotRankType } from './routes';

interface Props {
  /**
   * Derived from the values of `TradeBotRankType`, so a screen added there is accepted here
   * without a change.
   */
  screen: (typeof TradeBotRankType)[keyof typeof TradeBotRankType];
}

/** Link from a preview to the complete ranking. */
export const RankMoreView = ({ screen }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const open = () => {
    report('app_leaderboad_show_more_click', { value: screen });
    navigate('BotRankPage', { screen });
  };
  return <ForwardLink isSubtle role="link" text={st('view_more')} onPress={open} style={style.more} />;
};

const styles = createStyles(() => ({ more: { justifyContent: 'center' } }));
