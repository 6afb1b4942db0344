// What other features use of people in rooms.
export { default as ApplicationCard } from './components/ApplicationCard.vue'
export { default as CommunityChoice } from './components/CommunityChoice.vue'
export { default as FaceCapture } from './components/FaceCapture.vue'
export { default as FaceList } from './components/FaceList.vue'
export { default as MemberCard } from './components/MemberCard.vue'
export { default as MemberForm, newMember, type NewMember } from './components/MemberForm.vue'
export { approved, pending, rejected, type Application, type Line } from './applications'
export { uploadFace, useHandedOwner, type Face } from './faces'
export { family, owner, rental, tenant } from './joining'
export {
  fetchDetails,
  fetchMembers,
  isStay,
  ownerType,
  tenantType,
  withSeconds,
  type Member,
  type MemberDetails,
} from './members'
export { identityText, placeOf } from './rooms'
