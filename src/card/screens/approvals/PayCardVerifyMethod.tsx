/*
 * Lets the user choose whether online payments with a card are confirmed in the app or by text
 * message. The page finds the card by the id in the route, and the form loads the card's present
 * method. A tap on a tile only changes local state; the button in the footer sends the selection.
 * Saving can take two requests, because a first method and a replacement are sent differently.
 */
import type { LucideIcon } from 'lucide-react-native';
import Check from 'lucide-react-native/icons/check';
import MessageSquareText from 'lucide-react-native/icons/message-square-text';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useParams } from '@/base/route/useParams';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { changeCard } from '@/card/changeCard';
import { canManageCard } from '@/card/kinds';
import { payCardApi } from '@/card/requests';
import { type Card, VerifyMethod } from '@/card/terms';
import { CardPage } from '@/card/views/CardPage';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageFooter } from '@/component/page/PageFooter';
import { useQuery } from '@/network/query/useQuery';

/**
 * The record type demands an entry for each `VerifyMethod`, so a new method doesn't compile until
 * it has an icon and texts here. The form draws its tiles from the values of `VerifyMethod`, and
 * each tile looks up its entry.
 */
const methodTexts: Record<VerifyMethod, [icon: LucideIcon, title: PlainMessageId, text: PlainMessageId]> = {
  // "Out of band": the user confirms payments in the app.
  OOB: [Smartphone, 'card_method_app', 'card_method_app_text'],
  SMS_OTP: [MessageSquareText, 'card_method_sms', 'card_method_sms_text'],
};

interface TileProps {
  method: VerifyMethod;
  /** Selected in this form, but possibly not saved yet. */
  isChosen: boolean;
  /** The card's current method. */
  isCurrent: boolean;
  /**
   * Set for all tiles alike: while the card is busy, or if the user can't manage it.
   */
  disabled: boolean;
  onPress: () => void;
}

/**
 * `isChosen` and `isCurrent` are independent. After a tap on the other tile, the current one keeps
 * its label, but in plain colours and without the check mark, while the coloured border moves to
 * the chosen one.
 */
const Tile = ({ method, isChosen, isCurrent, disabled, onPress }: TileProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const { link, secondary, whiteFont } = useTheme();
  const [Icon, title, text] = methodTexts[method];
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isChosen}
      disabled={disabled}
      onPress={onPress}
      style={[style.tile, isChosen && style.selectedMethod]}
    >
      {isCurrent && (
        <View style={[style.label, isChosen && style.labelChosen]}>
          {isChosen && <Check size={12} strokeWidth={3} color={whiteFont} />}
          <Text style={[style.labelText, isChosen && style.labelTextChosen]}>
            {st('card_method_current')}
          </Text>
        </View>
      )}
      <Icon size={48} strokeWidth={1.25} color={isChosen ? link : secondary} />
      <Text style={[style.name, isChosen && style.nameChosen]}>{st(title)}</Text>
      <Text style={style.about}>{st(text)}</Text>
    </TouchableOpacity>
  );
};

/**
 * The form for one card. All its hooks are called before the early return for loading, as React
 * needs the same hook calls in each render.
 */
const Methods = ({ card }: { card: Card }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_id, issuer } = card;
  const query = useQuery(payCardApi.queryCardVerifyMethod(card_id));
  const { data } = query;
  // Undefined until the user taps a tile, so that the loaded method shows as selected. It keeps
  // its value after saving, and the button is disabled once `current` has caught up with it.
  const [newMethod, setNewMethod] = useState<VerifyMethod>();
  const isBusy = useBusy(`card/${card_id}`);
  if (!data) return <PageLoadingOrError query={query} />;
  // If this version doesn't know the card's method, `current` is undefined although `hasMethod` is true.
  const { method: current, hasMethod } = data;
  // A tap wins over the loaded method, and the app is preselected if neither is known. For
  // example, with SMS_OTP as `current` and no tap, the selection equals `current` and the button
  // is disabled; a tap on OOB enables it. Without a current method, OOB can be saved at once, as
  // it differs from undefined.
  const selectedMethod = newMethod ?? current ?? 'OOB';
  // Users who can't manage the card still see its method, but with disabled tiles and without the
  // button.
  const isManaged = canManageCard(card);
  const save = async () => {
    const choice = { card: { card_id, issuer }, method: selectedMethod };
    // The first method needs no verification, replacing it does.
    if (!hasMethod) {
      // Holds back only a rejection, as the second request follows it and has its own outcome to
      // show. Without this, the user would see an error even if the replacement then succeeds.
      const reportUnlessRejected = (outcome: ChangeOutcome) =>
        outcome.status !== 'rejected' && reportOutcome(st('word_saved'))(outcome);
      // Awaited because its status decides whether to go on. Only `rejected` leads to the second
      // request: after `stopped`, for instance, the function returns, so a user who cancels isn't
      // asked again.
      const { status } = await changeCard(
        'setVerifyMethod',
        { ...choice, isFirst: true },
        { onOutcome: reportUnlessRejected },
      );
      // Probably, another device has set a method since this page was loaded, so the second request replaces it. If there was another
      // reason, that request fails as well, and its error is shown.
      if (status !== 'rejected') return;
    }
    // Reached if the card already had a method, or if the request for a first one was rejected.
    // Both requests carry the same `choice`, even if the selection changes in between.
    await changeCard('setVerifyMethod', { ...choice, isFirst: false });
  };
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <Text role="heading" style={style.title}>
          {st('card_method_title')}
        </Text>
        <Text style={style.text}>{st('card_method_text')}</Text>
        <View role="radiogroup" aria-label={st('card_method_title')} style={style.tiles}>
          {Object.values(VerifyMethod).map((method) => (
            <Tile
              key={method}
              method={method}
              isChosen={method === selectedMethod}
              isCurrent={method === current}
              disabled={!isManaged || isBusy}
              onPress={() => setNewMethod(method)}
            />
          ))}
        </View>
      </ScrollView>
      {isManaged && (
        <PageFooter>
          <PrimaryButton
            title={st(selectedMethod === 'OOB' ? 'card_method_use_app' : 'card_method_use_sms')}
            isDisabled={isBusy || selectedMethod === current}
            onPress={() => void save()}
          />
        </PageFooter>
      )}
    </>
  );
};

/** Chooses how online payments are confirmed. */
export default function PayCardVerifyMethod() {
  const st = useStr();
  return (
    <CardPage title={st('card_manage_method')} card_id={useParams('PayCardVerifyMethod')?.card_id}>
      {(card) => <Methods card={card} />}
    </CardPage>
  );
}

/**
 * The label is positioned absolutely, so it doesn't move the icon; the top padding of 40 leaves
 * room for it, and `overflow` clips it to the tile's round corner. The border is 2 wide in both
 * states, so a selection changes only its colour and not the layout.
 */
const styles = createStyles((t) => ({
  content: { paddingHorizontal: 16, paddingTop: 24, paddingBottom: 24 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginTop: 8, ...font.body, textAlign: 'center', color: t.secondary },
  tiles: { flexDirection: 'row', gap: 12, marginTop: 32 },
  tile: {
    flex: 1,
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingTop: 40,
    paddingBottom: 20,
    borderRadius: corner.card,
    borderWidth: 2,
    borderColor: t.divider,
    overflow: 'hidden',
  },
  selectedMethod: { borderColor: t.link },
  label: {
    position: 'absolute',
    top: 0,
    start: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderEndEndRadius: 8,
    backgroundColor: t.fill,
  },
  labelChosen: { backgroundColor: t.action },
  labelText: { ...font.tag, fontWeight: '600', color: t.accentSub },
  labelTextChosen: { color: t.whiteFont },
  name: {
    marginTop: 16,
    ...font.body,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accentSub,
  },
  nameChosen: { color: t.accent },
  about: { marginTop: 4, ...font.label, textAlign: 'center', color: t.secondary },
}));
