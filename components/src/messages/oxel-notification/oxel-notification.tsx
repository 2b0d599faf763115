import { Component, Prop, h } from '@stencil/core';
import { getColorVariable } from '../../colours/get-color-variable';

const looks: Record<string, { color: string; icon: string }> = {
  note: { color: 'note', icon: 'information-circle-outline' },
  warning: { color: 'warning', icon: 'warning-outline' },
  alert: { color: 'danger', icon: 'alert-circle-outline' },
  success: { color: 'success', icon: 'checkmark-circle-outline' },
};

/** A notice above the content that it speaks of. */
@Component({ tag: 'oxel-notification', styleUrl: 'oxel-notification.css', shadow: true })
export class OxelNotification {
  @Prop() titleText = '';
  @Prop() bodyText = '';
  /** "note", "warning", "alert" or "success". */
  @Prop() type = 'note';
  @Prop() showIcon = false;

  render() {
    const look = Object.hasOwn(looks, this.type) ? looks[this.type] : undefined;
    return (
      <div class="notice" role="status" style={{ borderTopColor: getColorVariable(look?.color)! }}>
        {this.showIcon && <oxel-icon name={look?.icon} color={look?.color} size="medium" />}
        <div class="texts">
          {this.titleText && <oxel-text class="title" text={this.titleText} condensed />}
          {this.bodyText && <oxel-text text={this.bodyText} textType="label" condensed />}
        </div>
      </div>
    );
  }
}
