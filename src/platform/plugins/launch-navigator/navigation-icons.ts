/** Of the whole set only these come along. */
export { close, navigateCircleOutline } from 'ionicons/icons';
