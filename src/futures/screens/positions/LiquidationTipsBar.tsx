/*
 * Shows a bar that warns of near liquidation and opens an explanation when pressed. The account is
 * reduced to a single yes or no by a plain function, which the component hands to the store's
 * hook. Cross and isolated positions are judged by the same limit, and one rate that reaches it is
 * enough.
 */
import TriangleAlert from 'lucide-react-native/icons/triangle-alert';
import { Text } from 'react-native';
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import type { CustomAsset } from '@/futures/account/customAsset';
import { customAssets } from '@/futures/account/futuresAccount';
import { getPositionMarginRate } from '@/futures/account/marginRate';
import { explainLiquidation } from '@/futures/screens/liquidation/explainLiquidation';

/** Margin rate from which on the warning is shown. At 1, positions are liquidated. */
const warningRate = 0.8;

/**
 * Kept outside the component, so the hook gets the same function on each render.
 */
const isNearLiquidation = (asset?: CustomAsset): boolean => {
  // While there is no account value, nothing is known to be near and the bar stays hidden.
  if (!asset) return false;
  // Cross positions share their margin, so they have one rate per coin. Isolated ones have their own.
  const cross = getPositionMarginRate(Object.keys(asset.balanceMap), asset).rows;
  // Whatever mode isn't 'CROSS' is judged by the position's own rate.
  const isolated = asset.positions.filter(({ isolated_mode }) => isolated_mode !== 'CROSS');
  // The limit itself counts: 0.8 shows the bar, 0.79 doesn't. With cross rates of 0.35 and one
  // isolated position at 0.82, that position alone brings it up. A rate that isn't a number fails
  // the comparison and so never raises the warning.
  return [...cross, ...isolated].some(({ marginRate }) => Number(marginRate) >= warningRate);
};

/** Warns that positions of the futures account are close to liquidation. */
export const LiquidationTipsBar = ({ isActive }: { isActive: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { error } = useTheme();
  const isNear = usePartOfUserValue(customAssets, isNearLiquidation, isActive);
  // Has to come after the hooks above, because React needs the same hooks to run on each render,
  // whether or not the bar is shown.
  if (!isNear) return null;
  return (
    <TouchableOpacity role="button" onPress={explainLiquidation} style={style.bar}>
      <TriangleAlert size={16} color={error} />
      <Text style={style.text}>{st('account_liquidation_tips_short')}</Text>
      <Text style={style.more}>{st('button_view_details')}</Text>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  bar: {
    minHeight: 44,
    marginBottom: 8,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  text: { flex: 1, ...font.label, color: t.error },
  more: { ...font.label, fontWeight: '600', color: t.error },
}));
