import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { CopyOffer, SavedCopyOffer } from '@/bot/change/publish/publishing';
import { listingOf } from '@/bot/list/listings';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { DisableArea } from './DisableArea';
import { SettingsSection } from './SettingsSection';
import { ShareField } from './ShareField';

interface Props {
  offer: SavedCopyOffer;
  orderType: string;
  /** The bot is a copy itself, so that the terms of its leader apply. */
  isCopy?: boolean;
  onChange: (changed: Partial<CopyOffer>) => void;
}

/** Terms for copies of a bot: profit share, hidden settings, and whether it can still be copied after it has closed. */
export const OfferFields = ({ offer, orderType, isCopy = false, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { canEarn, canHide } = offer;
  const isVisibilityFixed = isCopy || !canHide;
  const shareText = () => {
    if (isCopy) return st('share_settings_copy');
    // Some kinds never have a profit share.
    return st(canEarn ? 'share_settings_terms' : 'share_settings_no_share');
  };
  return (
    <>
      <SettingsSection title={st('share_settings_earn')} text={shareText()}>
        {!isCopy && canEarn && (
          <View style={style.card}>
            <ShareField share={offer.share} onChange={(share) => onChange({ share })} />
          </View>
        )}
      </SettingsSection>
      <SettingsSection title={st('share_settings_others')}>
        <DisableArea disabled={isVisibilityFixed} style={style.card}>
          <NamedSwitch
            title={st('bot_publish_hide')}
            value={offer.isHidden}
            disabled={isVisibilityFixed}
            onChange={(isHidden) => onChange({ isHidden })}
          />
        </DisableArea>
        {/* Copies of a lead trader's bot end with it, so there is nothing to copy afterwards. */}
        {listingOf(orderType)?.copySource !== 'trader' && (
          <DisableArea disabled={isCopy} style={style.card}>
            <NamedSwitch
              title={st('share_settings_late')}
              value={offer.canCopyAfterClose}
              disabled={isCopy}
              onChange={(canCopyAfterClose) => onChange({ canCopyAfterClose })}
            />
          </DisableArea>
        )}
      </SettingsSection>
    </>
  );
};

const styles = createStyles((t) => ({
  card: { paddingHorizontal: 16, borderRadius: corner.card, overflow: 'hidden', backgroundColor: t.fill },
}));
