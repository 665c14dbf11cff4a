/*
 * Shows one form for two jobs: creating an invitation link, or changing the shares of an existing
 * one, depending on whether `code` is set. The friends' shares are kept as fractions in text form,
 * pass through `splitRates`, and come back as the splits that feed the sliders as well as the
 * request. Each slider reports a percentage, which is turned into a fraction before it is stored.
 * An accepted request closes the sheet through `onDone`.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { NamedSwitch } from '@/component/choice/NamedSwitch';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { products } from '@/rewards/referrals/products';
import { splitRates } from '@/rewards/referrals/rates';
import type { LevelInfo, RebateShares, ShareCode } from '@/rewards/referrals/rebateRecords';
import {
  codeLockKey,
  createShareCode,
  hasCodeValues,
  remarkLimit,
  updateShareCode,
  useEditedCode,
} from '@/rewards/referrals/shareCodes';
import { RebateSliderView } from './RebateSliderView';

export interface LinkSetting {
  levelInfo: LevelInfo;
  /** Link to change. Undefined to create a new one. */
  code?: ShareCode;
}

type Props = LinkSetting & { onDone: () => void };

const LinkSettingForm = ({ levelInfo, code, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Fractions of the fees that go to invited friends: "0.1" is 10%. The sliders use percentages.
  const [friendsShares, setFriendsShares] = useState<RebateShares>(() =>
    Object.fromEntries(products.map(({ shareField }) => [shareField, String(code?.[shareField] ?? 0)])),
  );
  // The remark and the default switch matter only for a new link. Their fields are hidden when
  // `code` is set, and the update request leaves both out.
  const [remark, setRemark] = useState('');
  const [isDefault, setDefault] = useState(false);
  // Uses the same lock key as the remark sheet for an existing link, so both sheets look up the
  // same busy state.
  const isBusy = useBusy(codeLockKey(code?.share_code));
  // Products without a rebate for the user are neither shown nor sent.
  const splits = splitRates(levelInfo, friendsShares).filter(({ rate }) => rate > 0);
  // Built from the filtered splits and not from `friendsShares`, which has an entry for every
  // product. Sending that state directly would include products whose rate is 0. A slider moved to
  // 15 is stored as "0.15" and reaches this object through `splitRates`.
  const selectedShares: RebateShares = Object.fromEntries(
    splits.map(({ shareField, friendsShare }) => [shareField, friendsShare]),
  );
  // Without `code`, `default: 1` is added only if the switch is on; spreading `false` adds no
  // field at all. With any status other than "accepted", the sheet stays open and keeps the
  // entries.
  const send = async () => {
    const { status } = code
      ? await updateShareCode(code, selectedShares)
      : await createShareCode({ ...selectedShares, remark: remark.trim(), ...(isDefault && { default: 1 }) });
    if (status === 'accepted') onDone();
  };
  // The button is disabled while an existing link already has the selected shares. For a new link
  // `disabled` is undefined, so a link can be created with the sliders untouched, which start at
  // 0.
  return (
    <SheetFrame
      title={st(code ? 'rebate_link_change' : 'rebate_link_new')}
      onClose={onDone}
      actions={[
        {
          text: st(code ? 'word_save' : 'rebate_link_create'),
          disabled: code && hasCodeValues(code, selectedShares),
          loading: isBusy,
          onPress: () => void send(),
        },
      ]}
    >
      <View style={style.form}>
        {!code && (
          <FormField
            label={st('rebate_remark')}
            hint={st('rebate_remark_hint')}
            maxLength={remarkLimit}
            value={remark}
            onChange={setRemark}
          />
        )}
        {splits.length > 0 && <Text style={style.text}>{st('rebate_split_text')}</Text>}
        {splits.map((split) => (
          <RebateSliderView
            key={split.shareField}
            split={split}
            onChange={(percent) =>
              setFriendsShares((previous) => ({
                ...previous,
                [split.shareField]: new SafeDecimal(percent).div(100).toFixed(),
              }))
            }
          />
        ))}
        {!code && (
          <NamedSwitch title={st('rebate_link_as_default')} value={isDefault} onChange={setDefault} />
        )}
      </View>
    </SheetFrame>
  );
};

/** Sets how the friends' fees are shared. For a new link, also its name. */
export default function InvitationLinkSetting(props: Props) {
  // The form starts again with the current shares if saving fails because another device has changed them.
  const { formKey, code } = useEditedCode(props.code);
  // `code` has to follow the spread, or the older `props.code` would replace the one that belongs
  // to `formKey`.
  return <LinkSettingForm key={formKey} {...props} code={code} />;
}

const styles = createStyles((t) => ({
  form: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
