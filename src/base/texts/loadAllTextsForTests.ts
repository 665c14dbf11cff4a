import { needs } from './generated/needs';
import { type TextArea, loadTexts } from './loadTexts';

export const loadAllTexts = () => loadTexts(...(Object.keys(needs) as TextArea[]));
