import type { FooterButton } from '../../../widgets/footer/footer-button';

export const okButton: FooterButton = { id: 'ok_button', label: 'global_label_button_ok' };
