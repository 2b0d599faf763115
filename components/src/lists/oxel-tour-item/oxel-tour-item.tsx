import { Component, Event, type EventEmitter, Host, Prop, h } from '@stencil/core';
import { defineCustomElement as defineIonRippleEffect } from '@ionic/core/components/ion-ripple-effect.js';
import { pressByKey } from '../../kit/press-by-key';
import type { TileLoader } from '../../map/map-view';

defineIonRippleEffect();

/** A plate that leads to another entry. What the host adds of its own comes back with the tap. */
export interface RelationDot {
  readonly dotText?: string;
  readonly dotIcon?: string;
  /** CSS colours. */
  readonly dotBackground?: string;
  readonly dotColor?: string;
}

/** One stop of a tour: its plate on the line of the day, and the card beside it. */
@Component({ tag: 'oxel-tour-item', styleUrl: 'oxel-tour-item.css', shadow: false })
export class OxelTourItem {
  /** False for an entry that lies on the ground, without a card. */
  @Prop() card = true;
  /** Without space below the content. */
  @Prop() condensed = false;
  /** Sends no taps; the relation dots still do. */
  @Prop() disabled = false;
  /** CSS colours of the plate; the card takes them on. */
  @Prop() dotBackground?: string;
  @Prop() dotColor?: string;
  @Prop() dotIcon?: string;
  @Prop() dotText?: string | number;
  /** Where the plate stands beside the card: "center", "bottom", or else at the top. */
  @Prop() dotPosition = 'top';
  @Prop() relationDots?: readonly RelationDot[];
  /** A veil over the card: it may be looked at, not worked on. */
  @Prop() overlay = false;
  @Prop() mapShow = true;
  /** Longitude and latitude; the map shows when both are there. */
  @Prop() mapX?: number;
  @Prop() mapY?: number;
  @Prop() mapZoom = '8';
  @Prop() mapHeight = '192px';
  @Prop() loadLeafletTile?: TileLoader;
  /** Comes back with the tap. */
  @Prop() tourItemId?: number;

  @Event() tourItemClick!: EventEmitter<number | undefined>;
  @Event() relationDotClick!: EventEmitter<RelationDot>;

  private tap = (click: Event) => {
    if (!this.disabled && !isOfOwnAction(click)) this.tourItemClick.emit(this.tourItemId);
  };

  render() {
    const { card, condensed, disabled, overlay } = this;
    return (
      <Host
        class={{ card, condensed, veiled: card && overlay, [`dots-${this.dotPosition}`]: true }}
        style={{ '--dot-background': this.dotBackground!, '--dot-color': this.dotColor! }}
      >
        <div class="tour-item-dots">
          <oxel-dot
            raised
            text={this.dotText}
            icon={this.dotIcon}
            color={this.dotColor}
            background={this.dotBackground}
            onClick={this.tap}
          />
          {this.relationDots?.map((dot) => this.relation(dot))}
        </div>
        <div class="tour-item-body">
          <div
            class={{ 'tour-item-content': true, 'ion-activatable': !disabled }}
            role={disabled ? undefined : 'button'}
            tabindex={disabled ? undefined : 0}
            onClick={this.tap}
            onKeyDown={pressByKey}
          >
            {this.map()}
            <slot name="content" />
            {!disabled && <ion-ripple-effect />}
          </div>
          <slot name="details" />
        </div>
      </Host>
    );
  }

  private map() {
    const { mapShow, mapX, mapY } = this;
    if (!mapShow || mapX == null || mapY == null) return undefined;
    return (
      <oxel-map-container class="tour-item-map" height={this.mapHeight}>
        <oxel-map center={`[${mapY}, ${mapX}]`} zoom={this.mapZoom} loadLeafletTile={this.loadLeafletTile} />
      </oxel-map-container>
    );
  }

  private relation(dot: RelationDot) {
    return (
      <button type="button" class="tour-item-relation" onClick={() => this.relationDotClick.emit(dot)}>
        <oxel-dot
          raised
          underline
          text={dot.dotText}
          icon={dot.dotIcon}
          color={dot.dotColor}
          background={dot.dotBackground}
        />
      </button>
    );
  }
}

/** A link or a button inside the content, such as a phone number, does what it says and nothing else. */
function isOfOwnAction(event: Event): boolean {
  const path = event.composedPath();
  return path
    .slice(0, path.indexOf(event.currentTarget!))
    .some((element) => element instanceof Element && element.matches('a[href], button'));
}
