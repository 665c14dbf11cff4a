/*
 * Collects photos, a contact and a description, and sends them as one report about a bot. The
 * input lives in the state of the page: `selectPhoto` fills one slot at a time, and `send` gathers
 * everything, has it checked by `problemOfReport` and only then posts it. The busy state depends
 * on a key made from the bot's id. While it is set, the photo slots are disabled and the button
 * shows that it is loading.
 */
import ImagePlus from 'lucide-react-native/icons/image-plus';
import { useState } from 'react';
import { Image, Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import {
  type ContactKind,
  contactKinds,
  problemOfReport,
  reportLockKey,
  reportStuckOrder,
} from '@/bot/detail/stuckReport';
import { useBusy } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { TextArea } from '@/component/form/TextArea';
import { type Photo, pickPhoto } from '@/component/picture/pickPhoto';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { toast } from '@/component/toast/toast';

/** Keyboard for each kind of contact. */
const inputModes = { email: 'email', phone: 'tel', messenger: 'text' } as const satisfies Record<
  ContactKind,
  string
>;

/** The user can attach one photo to each slot. */
const slots = [1, 2, 3] as const;
/**
 * The union 1 | 2 | 3, derived from the array so that the keys of the state always match the
 * rendered slots.
 */
type Slot = (typeof slots)[number];

/** Form to report to support that a bot is stuck. */
export default function GridOrderStuckReportPage() {
  // Without params the id is an empty string, so the hook for the busy state still gets a string.
  const { orderId = '', onGoBack } = useParams('GridOrderStuckReportPage') ?? {};
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Keyed by slot instead of being a list, so the user can fill slot 3 before slot 1. An empty
  // slot has no key.
  const [photos, setPhotos] = useState<Partial<Record<Slot, Photo>>>({});
  const [contactKind, setContactKind] = useState<ContactKind>('email');
  // Isn't cleared when the kind of contact changes: an email address stays in the field after
  // switching to phone.
  const [contact, setContact] = useState('');
  const [description, setDescription] = useState('');
  const isBusy = useBusy(reportLockKey(orderId));

  const selectPhoto = async (slot: Slot) => {
    try {
      const photo = await pickPhoto();
      // Without a photo, the slot keeps what it had. The update starts from the latest state, so a
      // photo that was added to another slot in the meantime isn't lost.
      if (photo) setPhotos((last) => ({ ...last, [slot]: photo }));
    } catch {
      toast(st('pick_image_failed'));
    }
  };
  const send = async () => {
    // Keeps the order of the slots and leaves out empty ones: photos in slots 1 and 3 give a list
    // of two.
    const images = slots.flatMap((slot) => photos[slot] ?? []);
    const report = { orderId, images, contactKind, contact, description };
    const problem = problemOfReport(report);
    // A problem is a text for the user. Returning here keeps the input and sends nothing.
    if (problem !== undefined) {
      toast(problem);
      return;
    }
    // Does nothing if the user has left the page before the response.
    const leave = createGoBack();
    // Also shows the outcome.
    const { status } = await reportStuckOrder(report);
    // Unless the report was accepted, the page stays open with all input, so that the user can
    // send it again.
    if (status !== 'accepted') return;
    // The callback of the opener runs before the page closes, and only for an accepted report.
    onGoBack?.();
    leave();
  };

  return (
    <AccountFormPage
      title={st('grid_order_stuck_title')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('grid_order_stuck_send')}
          loading={isBusy}
          onPress={() => void send()}
        />
      }
    >
      <View style={style.part}>
        <Text style={style.title}>{st('grid_order_stuck_images')}</Text>
        <View style={style.slots}>
          {slots.map((slot) => {
            // Undefined for an empty slot, which gets a dashed border and an icon. Tapping a
            // filled slot picks another photo in its place.
            const photo = photos[slot];
            return (
              <TouchableOpacity
                key={slot}
                aria-label={st('grid_order_stuck_image', { number: slot })}
                disabled={isBusy}
                onPress={() => void selectPhoto(slot)}
                style={[style.slot, !photo && style.empty]}
              >
                {photo ? (
                  <Image source={{ uri: photo.data }} resizeMode="cover" style={style.photo} />
                ) : (
                  <ImagePlus size={24} color={secondary} />
                )}
              </TouchableOpacity>
            );
          })}
        </View>
      </View>
      <View style={style.part}>
        <Text style={style.title}>{st('grid_order_stuck_contact')}</Text>
        <ChoicePills
          choices={contactKinds.map((key) => ({ key, title: st(`grid_order_stuck_by_${key}`) }))}
          chosen={contactKind}
          onChoose={setContactKind}
          style={style.kinds}
        />
        <FormField
          label={st(
            contactKind === 'messenger' ? 'grid_order_stuck_handle' : `grid_order_stuck_by_${contactKind}`,
          )}
          value={contact}
          onChange={setContact}
          maxLength={100}
          inputMode={inputModes[contactKind]}
        />
      </View>
      <View style={style.part}>
        <Text style={style.title}>{st('grid_order_stuck_description')}</Text>
        <TextArea
          label={st('grid_order_stuck_description')}
          placeholder={st('grid_order_stuck_description_hint')}
          maxLength={1000}
          value={description}
          onChange={setDescription}
        />
      </View>
    </AccountFormPage>
  );
}

/**
 * The slots share the width of the row equally. `overflow: 'hidden'` clips a photo to the rounded
 * corners of its slot.
 */
const styles = createStyles((t) => ({
  part: { gap: 12 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  slots: { flexDirection: 'row', gap: 12 },
  slot: {
    flex: 1,
    height: 112,
    borderRadius: corner.card,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
  },
  empty: { borderWidth: 1, borderStyle: 'dashed', borderColor: t.secondarySub },
  photo: { width: '100%', height: '100%' },
  // The pills have their own margins.
  kinds: { marginHorizontal: -16, marginTop: -12 },
}));
