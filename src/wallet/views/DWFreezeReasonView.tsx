/*
 * Shows a text that depends on `type` beside a link, which opens the same sheet for deposits and
 * withdrawals.
 */
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { ErrorText } from '@/component/text/ErrorText';
import { showUnfreezeSheet } from './walletSheets';

/** Notice that deposits or withdrawals are frozen, with a link to resolve it. */
export const DWFreezeReasonView = ({ type }: { type: 'deposit' | 'withdraw' }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.row}>
      <ErrorText style={style.text}>
        {st(type === 'deposit' ? 'thawing.deposit.frozen' : 'thawing.withdraw.frozen')}
      </ErrorText>
      <ForwardLink text={st('thawing.frozen.know')} onPress={showUnfreezeSheet} style={style.link} />
    </View>
  );
};

/**
 * The link moves to its own line when the text would get narrower than 160. With a link 120 wide,
 * both fit side by side from a width of 308: 16 + 160 + 12 + 120. The row has no padding at its
 * end, as the link brings its own.
 */
const styles = createStyles((t) => ({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    paddingStart: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  text: { flex: 1, minWidth: 160, paddingVertical: 12, ...font.body, color: t.accent },
  link: { paddingHorizontal: 12 },
}));
