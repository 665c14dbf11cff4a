import { bindDemoPhone, createDemoHistory } from '../../sandbox/howToSignIn';
import { readBundle } from '../bundle';
import { commandOf, type Fault } from '../faults';
import { startJob } from '../jobs';
import { type Phone, startPhone } from '../phone';
import { signIn } from '../steps';
import { moneyFlowsOf } from './botMenu';
import { changeBots } from './changeBots';
import { changeElsewhere } from './changeElsewhere';
import { copyBots } from './copyBots';
import { botParts, formsOf, lostFormsOf } from './flows';
import { keepChoices } from './keepChoices';
import { repeatLost } from './repeatLost';
import { tryFlow } from './tryFlow';

// Completes the forms of one area, or all actions of running bots, as a separate process.

const { part, faults: allFaults, end } = startJob();
/**
 * What to test: "bots 0" to "bots 3" (each for a quarter of the types of running bots), "copies", an area such as "wallet",
 * "wallet.move" for the area's forms up to this one, "lost earn" for the forms of an area with lost responses, or "lost bots" for
 * changes of running bots.
 */
const [area = '', subpart = ''] = part.split(' ');
const phoneKind = { locale: 'en-US', isIPhone: false, hasFingerprint: true, hasPhotos: true };
/** Kind of the current form. Forms can depend on earlier ones of their area, which are repeated to reproduce a fault. */
let form = part;
const faults = {
  add: (fault: Fault) => allFaults.add({ ...fault, command: commandOf(phoneKind, ['forms', form]) }),
};
const bundle = await readBundle();
let phone = await startPhone(phoneKind, bundle, faults);
await bindDemoPhone(phone.sandbox.origin);
await signIn(phone);

let count = 0;
let choiceCount = 0;
if (area === 'lost') {
  createDemoHistory(phone.sandbox);
  const restart = async (last: Phone) => startPhone(phoneKind, bundle, faults, await last.kill());
  for (const flows of subpart === 'bots' ? await moneyFlowsOf(phone) : [lostFormsOf(subpart)]) {
    const result = await repeatLost(phone, flows, restart, faults);
    phone = result.phone;
    count += result.repeated;
  }
  // The responses would no longer get lost, and all forms would pass.
  if (!count) faults.add({ page: part, text: 'no form was repeated' });
} else if (subpart) {
  const isTestedHere = (typeIndex: number) => typeIndex % botParts === Number(subpart);
  count = await changeBots(phone, isTestedHere, faults);
} else if (area === 'copies') {
  count = await copyBots(phone, faults);
} else {
  // Without a history, new users see a greeting above the forms.
  createDemoHistory(phone.sandbox);
  for (const flow of formsOf(area)) {
    count++;
    form = flow.change;
    await changeElsewhere(phone, flow, faults);
    await tryFlow(phone, flow, faults);
  }
  choiceCount = await keepChoices(phone, formsOf(area), faults);
}
await phone.stop();
end({ [area === 'lost' ? 'forms repeated' : 'forms completed']: count, 'choices changed': choiceCount });
